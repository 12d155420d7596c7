#include <gmock/gmock.h>

#include <filesystem>

// Tests run in the folder of their program and find the project's files by relative paths. These are the same in every
// copy of the project, so that all copies can share the compiled tests.
int main(int count, char** arguments) {
    std::filesystem::current_path(std::filesystem::canonical("/proc/self/exe").parent_path());
    testing::InitGoogleMock(&count, arguments);
    return RUN_ALL_TESTS();
}
