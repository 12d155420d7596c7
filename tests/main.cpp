#include <gmock/gmock.h>

#include <filesystem>

// Works around a fault of clang before version 17: if a thread has just ended, the leak check at the end may crash.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

// Tests run in the folder of their program and find the project's files by relative paths. These are the same in every
// copy of the project, so that all copies can share the compiled tests.
int main(int count, char** arguments) {
    std::filesystem::current_path(std::filesystem::canonical("/proc/self/exe").parent_path());
    testing::InitGoogleMock(&count, arguments);
    return RUN_ALL_TESTS();
}
