#include "basic/Timings.h"

#include <chrono>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <unistd.h>

namespace game {

namespace {

struct Row
{
    std::string stage;
    double ms;
    bool isWait;
};

std::vector<Row>& rows()
{
    static auto& all = *new std::vector<Row>;
    return all;
}

double sinceBoot()
{
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) * 1000 + double(now.tv_nsec) / 1e6;
}

// To the hundredth of a second: the system knows it no better.
double startOfProcess()
{
    std::ifstream file("/proc/self/stat");
    std::string stat(std::istreambuf_iterator<char>(file), {});
    std::istringstream fields(stat.substr(stat.rfind(')') + 1)); // the program's name may hold anything
    std::string field;
    constexpr int startTime = 20; // behind the name
    for (int i = 0; i < startTime; ++i)
        fields >> field;
    return std::atof(field.c_str()) * 1000 / double(sysconf(_SC_CLK_TCK));
}

} // namespace

void Timings::end(std::string_view stage, bool isWait)
{
    if (!isOn) return;
    static double last = startOfProcess();
    const double now = sinceBoot(), ms = now - std::exchange(last, now);
    rows().push_back({std::string(stage), ms, isWait});
}

void Timings::print()
{
    if (!isOn) return;
    double all = 0, waits = 0;
    for (const Row& row : rows()) {
        std::printf("%7.0f ms  %s%s\n", row.ms, row.stage.c_str(), row.isWait ? ", waited by rule" : "");
        all += row.ms;
        waits += row.isWait ? row.ms : 0;
    }
    std::printf("%7.0f ms  in all, %.0f ms without the waits\n", all, all - waits);
    std::fflush(stdout);
}

} // namespace game
