// Runs the measures whose name contains the argument and prints a line for each: our time, the peer's, the ratio, the
// goal. Ends with 1 when a goal is missed; one that falls short by no more than the noise is "near". Then the same for
// trials.
#include "bench/Measure.h"

#include <cstdio>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr double noise = 1.25; // the same program differs by 15 % between quiet runs
constexpr double longMs = 250; // a peer that takes longer is run only once, and ours a few times
constexpr int repetitions = 10, repetitionsOfLong = 3;

bool isWithinLimits = true; // of the trial that this process plays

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
    benchmark::RegisterBenchmark(name.c_str(), [work](benchmark::State& state) {
        for (auto _ : state)
            work();
    })->MinTime(0.02); // seconds
}

// Ours and the peer's take turns, so that both meet the same disturbances. Gives whether the goal is met.
bool run(const Measure::Row& row, char* program)
{
    row.ours(); // the first call may prepare its data, which is not to be measured
    const Stopwatch once(CLOCK_THREAD_CPUTIME_ID);
    row.theirs();
    const double peerMs = once.ms();
    const bool isLong = peerMs > longMs && row.goal == 1;
    Fastest fastest;
    enter(row.name, row.ours);
    if (isLong)
        fastest.times["peer"] = peerMs * 1e6;
    else
        enter("peer", row.theirs);
    std::string repeat = "--benchmark_repetitions=" + std::to_string(isLong ? repetitionsOfLong : repetitions);
    std::string interleave = "--benchmark_enable_random_interleaving=true";
    std::array<char*, 3> options{program, repeat.data(), interleave.data()};
    int optionCount = int(options.size());
    benchmark::Initialize(&optionCount, options.data());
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

// Each measure has a world of its own.
bool holdsInNewProcess(const std::function<bool()>& holds)
{
    std::fflush(stdout);
    const pid_t child = fork();
    if (!child) std::exit(holds() ? 0 : 1);
    int result = 1;
    waitpid(child, &result, 0);
    return result == 0;
}

bool play(const Trial::Row& row)
{
    try {
        row.play();
    } catch (const std::exception& error) {
        std::printf("%s cannot be played: %s\n", row.name.c_str(), error.what());
        return false;
    }
    return isWithinLimits;
}

} // namespace

void Trial::tell(const std::string& what, double figure, double limit, const char* unit)
{
    isWithinLimits &= figure <= limit;
    std::printf("%-74s %8.1f %-2s  at most %g%s\n", what.c_str(), figure, unit, limit,
                figure <= limit ? "" : "  missed");
    std::fflush(stdout);
}

int main(int count, char** arguments)
{
    const std::string wanted = count > 1 ? arguments[1] : "";
    if (count > 2) Trial::portion = arguments[2];
    const auto isWanted = [&](const auto& row) { return row.name.find(wanted) != std::string::npos; };
    int missed = 0;
    if (std::ranges::any_of(Measure::all(), isWanted))
        std::printf("%-28s %12s   %-30s %12s %8s %6s\n", "measure", "ours", "peer", "its time", "faster", "goal");
    else if (std::ranges::none_of(Trial::all(), isWanted))
        return std::fprintf(stderr, "No measure has \"%s\" in its name.\n", wanted.c_str()), 1;
    for (const auto& row : Measure::all())
        missed += isWanted(row) && !holdsInNewProcess([&] { return run(row, arguments[0]); });
    for (const auto& row : Trial::all())
        missed += isWanted(row) && !holdsInNewProcess([&] { return play(row); });
    return missed > 0;
}
