#ifdef __SANITIZE_ADDRESS__ // its runtime looks for this function when it starts

// By default, the sanitizer records the thread-local memory of libraries. These records are sometimes wrong, so that
// the leak check at the end crashes. The check finds that memory without them, too.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

#endif
