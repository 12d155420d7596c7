#include <gmock/gmock.h>

#include <filesystem>

// Tests run beside their program, from where they know the way to the project's files: it is the same in every copy of
// the project, which can so share what was compiled.
int main(int count, char** arguments) {
    std::filesystem::current_path(std::filesystem::canonical("/proc/self/exe").parent_path());
    testing::InitGoogleMock(&count, arguments);
    return RUN_ALL_TESTS();
}
