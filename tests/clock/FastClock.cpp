// Loaded with LD_PRELOAD, this library makes a program's time run CLOCK_SPEED times as fast. It also sets the date
// ahead by as many seconds as the file CLOCK_AHEAD has bytes: `truncate -s +86400 FILE` brings tomorrow to all programs
// that share the file.

#include <dlfcn.h>
#include <sys/stat.h>
#include <sys/timerfd.h>

#include <cstdint>
#include <cstdlib>
#include <ctime>

static constexpr int64_t Second = 1'000'000'000;

template <class Function>
static Function* original(const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

static int64_t numberOf(const char* name, int64_t otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoll(text) : otherwise;
}
static int64_t speed() {
    static const int64_t value = numberOf("CLOCK_SPEED", 1);
    return value;
}
static int64_t ahead() {
    static const char* file = std::getenv("CLOCK_AHEAD");
    struct stat about;
    return file && stat(file, &about) == 0 ? about.st_size * Second : 0;
}

static int64_t toNumber(const timespec& time) {
    return time.tv_sec * Second + time.tv_nsec;
}
static timespec toTime(int64_t number) {
    return {number / Second, number % Second};
}
static timespec slowed(const timespec& time) {
    return toTime(toNumber(time) / speed());
}

extern "C" int clock_gettime(clockid_t id, timespec* time) noexcept {
    static const auto real = original<int(clockid_t, timespec*)>("clock_gettime");
    const int result = real(id, time);
    if (result != 0 || id == CLOCK_PROCESS_CPUTIME_ID || id == CLOCK_THREAD_CPUTIME_ID) return result;
    if (id == CLOCK_REALTIME || id == CLOCK_REALTIME_COARSE) {
        static const int64_t start = numberOf("CLOCK_START", 0) * Second;
        *time = toTime(start + (toNumber(*time) - start) * (start ? speed() : 1) + ahead());
    } else {
        *time = toTime(toNumber(*time) * speed());
    }
    return result;
}

extern "C" int nanosleep(const timespec* time, timespec* rest) {
    static const auto real = original<int(const timespec*, timespec*)>("nanosleep");
    const timespec less = slowed(*time);
    return real(&less, rest);
}
extern "C" int clock_nanosleep(clockid_t, int flags, const timespec* time, timespec* rest) {
    if (flags != 0) std::abort();  // no program here sleeps until a date
    return nanosleep(time, rest);
}

extern "C" int timerfd_settime(int timer, int flags, const itimerspec* next, itimerspec* former) noexcept {
    static const auto real = original<int(int, int, const itimerspec*, itimerspec*)>("timerfd_settime");
    const itimerspec less = flags == 0 ? itimerspec{slowed(next->it_interval), slowed(next->it_value)} : *next;
    return real(timer, flags, &less, former);
}
