// Runs the measures whose name contains the argument and prints a line for each: our time, the peer's, the ratio, the
// goal. Ends with 1 when a goal is missed; one that falls short by no more than the noise is "near".
#include "bench/Measure.h"

#include <cstdio>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr double noise = 1.25; // the same program differs by 15 % between quiet runs
constexpr const char* repetitions = "15";

// The fastest CPU time of each benchmark, by its name.
class Fastest : public benchmark::BenchmarkReporter
{
public:
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs) {
            if (run.run_type != Run::RT_Iteration) continue;
            auto& best = times.try_emplace(run.run_name.function_name, 1e300).first->second;
            best = std::min(best, run.GetAdjustedCPUTime());
        }
    }
    std::map<std::string, double> times; // nanoseconds
};

std::string readable(double ns)
{
    std::array<char, 32> text;
    const int step = ns < 1e3 ? 0 : ns < 1e6 ? 1 : 2;
    std::snprintf(text.data(), text.size(), "%.3g %s", ns / std::pow(1000, step),
                  std::array{"ns", "us", "ms"}[std::size_t(step)]);
    return text.data();
}

void enter(const std::string& name, const std::function<void()>& work)
{
    work(); // the first call may prepare its data, which is not to be measured
    benchmark::RegisterBenchmark(name.c_str(), [work](benchmark::State& state) {
        for (auto _ : state)
            work();
    });
}

// Ours and the peer's take turns, so that both meet the same disturbances. Gives whether the goal is met.
bool run(const Measure::Row& row, char* program)
{
    enter(row.name, row.ours);
    enter("peer", row.theirs);
    std::string repeat = std::string("--benchmark_repetitions=") + repetitions;
    std::string interleave = "--benchmark_enable_random_interleaving=true", shortRuns = "--benchmark_min_time=0.02";
    std::array<char*, 4> options{program, repeat.data(), interleave.data(), shortRuns.data()};
    int optionCount = int(options.size());
    benchmark::Initialize(&optionCount, options.data());
    Fastest fastest;
    benchmark::RunSpecifiedBenchmarks(&fastest);

    const double ours = fastest.times[row.name], theirs = fastest.times["peer"], ratio = theirs / ours;
    const bool isMet = ratio * noise >= row.goal;
    std::printf("%-28s %12s   %-30s %12s %7.2fx ", row.name.c_str(), readable(ours).c_str(), row.peer.c_str(),
                readable(theirs).c_str(), ratio);
    if (row.goal > 0)
        std::printf("%5.2gx%s\n", row.goal, ratio >= row.goal ? "" : isMet ? "  near" : "  missed");
    else
        std::printf("%6s\n", "-");
    return isMet;
}

} // namespace

int main(int count, char** arguments)
{
    const std::string wanted = count > 1 ? arguments[1] : "";
    std::printf("%-28s %12s   %-30s %12s %8s %6s\n", "measure", "ours", "peer", "its time", "faster", "goal");
    int missed = 0;
    for (const auto& row : Measure::all()) {
        if (row.name.find(wanted) == std::string::npos) continue;
        std::fflush(stdout);
        const pid_t child = fork(); // each measure has a world of its own
        if (!child) {
            const bool isMet = run(row, arguments[0]);
            std::fflush(stdout);
            std::exit(isMet ? 0 : 1);
        }
        int result = 1;
        waitpid(child, &result, 0);
        missed += result != 0;
    }
    return missed > 0;
}
