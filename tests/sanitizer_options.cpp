#ifdef __SANITIZE_ADDRESS__ // whose runtime looks for this function when it starts

// The records of libraries' thread-local memory that it would keep are at times wrong, and the leak check at the end
// crashes on them. It reaches that memory without them too.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

#endif
