#pragma once
#include <csignal>
#include <sys/resource.h>

// Simulates a full disk: the files of this process can't grow beyond `size`.
struct FullDisk {
    explicit FullDisk(rlim_t size) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        rlimit now{size, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &now);
    }

    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, SIG_DFL);
    }

    rlimit before;
};
