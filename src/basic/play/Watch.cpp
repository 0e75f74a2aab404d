#include "basic/play/Watch.h"

#include "basic/ApplicationShell.h"
#include "basic/play/Sight.h"
#include "runtime/display/GpuStage.h"
#include "runtime/media/Bitmap.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Text.h"

#include <fstream>
#include <set>

namespace game::play {

namespace {

constexpr int across = 32, down = 18; // the fields of a frame, of which each has a mean brightness
constexpr std::size_t moment = 5;     // frames: what lasts longer was meant
constexpr double farOff = 4;          // pixels

using Fields = std::array<int, std::size_t(across* down)>;

Fields fieldsOf(const rt::Bitmap& picture)
{
    Fields fields{};
    std::array<int, std::size_t(across * down)> counts{};
    constexpr int step = 2; // every other pixel will do
    for (int y = 0; y < picture.height(); y += step)
        for (int x = 0; x < picture.width(); x += step) {
            const auto field = std::size_t(y * down / picture.height() * across + x * across / picture.width());
            const std::uint8_t* pixel = &picture.pixels()[std::size_t(y * picture.width() + x) * 4];
            fields[field] += (pixel[0] + pixel[1] + pixel[2]) / 3;
            ++counts[field];
        }
    for (std::size_t i = 0; i < fields.size(); ++i)
        fields[i] /= std::max(counts[i], 1);
    return fields;
}

double changeBetween(const Fields& one, const Fields& other) // the share of fields that look different
{
    constexpr int visible = 24;
    int changed = 0;
    for (std::size_t i = 0; i < one.size(); ++i)
        changed += std::abs(one[i] - other[i]) > visible;
    return double(changed) / double(one.size());
}

struct Frame
{
    rt::Ref<rt::Bitmap> picture;
    Fields fields;
    bool isLoading = false;                      // the loading screen lies over all things
    std::map<std::string, rt::Rect> things = {}; // that a player could read or press, if there is one of that name
};

class Watcher final : public rt::Counted
{
public:
    explicit Watcher(rt::Driver& driver) : driver_(driver)
    {
        rt::App::instance().setDrawing(rt::handler(this, &Watcher::look));
        drawEvery_ = driver_.setDrawEvery(1);
        look();
    }
    void end()
    {
        driver_.setDrawEvery(drawEvery_);
        rt::App::instance().setDrawing(rt::handler(&rt::GpuStage::instance(), &rt::GpuStage::drawFrame));
    }

    std::vector<std::string> findFaults()
    {
        findFlashes();
        std::set<std::string> names;
        for (const Frame& frame : frames_)
            for (const auto& [name, box] : frame.things)
                names.insert(name);
        for (const std::string& name : names)
            follow(name);
        return faults_;
    }

    void save(const std::filesystem::path& folder) const // a row of frames for each fault
    {
        static int rows = 0;
        std::filesystem::create_directories(folder);
        for (const std::size_t at : faultyAt_) {
            const std::size_t first = at > 2 ? at - 2 : 0, count = std::min<std::size_t>(6, frames_.size() - first);
            const rt::Bitmap& one = *frames_[first].picture;
            rt::Bitmap row(int(count) * one.width(), one.height(), 0xFF000000);
            for (std::size_t i = 0; i < count; ++i)
                row.draw(*frames_[first + i].picture, 1, 1, double(i) * one.width(), 0);
            std::ofstream file(folder / rt::textOf(++rows, ".png"), std::ios::binary);
            file << rt::textIn(rt::encodePng(row, rt::Packing::quick));
        }
    }

private:
    void look()
    {
        const auto picture = rt::GpuStage::instance().sketch(0.5);
        if (!picture && !frames_.empty()) frames_.push_back(Frame(frames_.back()));
        if (!picture) return;
        Frame frame{.picture = picture, .fields = fieldsOf(*picture), .isLoading = ApplicationShell::isProgressShown()};
        std::set<std::string> several;
        for (const Seen& one : frame.isLoading ? std::vector<Seen>() : play::look()) {
            if (one.isScrolled || one.text.empty()) continue;
            if (std::ranges::any_of(one.text, [](char c) { return c >= '0' && c <= '9'; }) && !one.isButton) continue;
            if (one.isButton) buttons_.insert(one.text);
            if (!frame.things.emplace(one.text, one.shown).second) several.insert(one.text);
        }
        for (const std::string& name : several)
            frame.things.erase(name);
        frames_.push_back(std::move(frame));
    }

    void blame(std::size_t at, const std::string& fault)
    {
        faults_.push_back(rt::textOf("frame ", at, " of ", frames_.size() - 1, ": ", fault));
        faultyAt_.insert(at);
    }

    // What is there for a moment, between two frames that are alike.
    void findFlashes()
    {
        constexpr double large = 0.12, alike = 0.04;
        for (std::size_t first = 1; first + 1 < frames_.size(); ++first) {
            const Fields& before = frames_[first - 1].fields;
            if (changeBetween(before, frames_[first].fields) < large) continue;
            for (std::size_t next = first + 1; next < std::min(first + moment, frames_.size()); ++next)
                if (changeBetween(before, frames_[next].fields) < alike) {
                    blame(first, rt::textOf("something flashes up for ", next - first, " frames"));
                    first = next;
                    break;
                }
            const auto isBlack = [](int field) { return field < 6; };
            const auto blackIn = [&](std::size_t i) { return std::ranges::count_if(frames_[i].fields, isBlack); };
            if (first + 1 < frames_.size() && blackIn(first) > across * down * 9 / 10 &&
                blackIn(first - 1) < across * down / 2 && blackIn(first + 1) < across * down / 2)
                blame(first, "it is black");
        }
    }

    static bool isNear(const rt::Rect& one, const rt::Rect& other)
    {
        return std::hypot(one.x - other.x, one.y - other.y) < farOff;
    }

    struct Run // of frames in which a thing stands still, or is not there
    {
        std::optional<rt::Rect> place;
        std::size_t begin, length;
    };

    void follow(const std::string& name)
    {
        std::vector<Run> runs;
        for (std::size_t i = 0; i < frames_.size(); ++i) {
            const auto found = frames_[i].things.find(name);
            const auto place = found == frames_[i].things.end() ? std::nullopt : std::optional(found->second);
            const auto isThere = [&](const Run& run) {
                if (!run.place || !place) return run.place.has_value() == place.has_value();
                return isNear(*run.place, *place);
            };
            if (runs.empty() || !isThere(runs.back())) runs.push_back({place, i, 0});
            runs.back().place = place; // it may glide
            ++runs.back().length;
        }
        constexpr std::size_t mostRuns = 8; // what has more swings to and fro
        for (std::size_t i = 1; i + 1 < runs.size() && runs.size() <= mostRuns; ++i) {
            const Run &last = runs[i - 1], &run = runs[i], &next = runs[i + 1];
            if (run.length > moment) continue;
            const bool isGone = !run.place && !frames_[run.begin].isLoading;
            if (isGone && isNear(*last.place, *next.place)) // elsewhere it is another one of that name
                blame(run.begin, rt::textOf("\"", name, "\" is gone for ", run.length, " frames"));
            if (run.place && !last.place && !next.place && buttons_.contains(name)) // a text may be out of date
                blame(run.begin, rt::textOf("\"", name, "\" is there for ", run.length, " frames"));
            if (run.place && next.place && run.length > 1 && next.length > 1)
                blame(next.begin, rt::textOf("\"", name, "\" jumps"));
        }
    }

    rt::Driver& driver_;
    int drawEvery_ = 0;
    std::vector<Frame> frames_;
    std::set<std::string> buttons_;
    std::vector<std::string> faults_;
    std::set<std::size_t> faultyAt_;
};

} // namespace

std::vector<std::string> watch(rt::Driver& driver, const std::function<void()>& deed,
                               const std::filesystem::path& folder)
{
    const auto watcher = rt::make<Watcher>(driver);
    try {
        deed();
        rest(driver);
    } catch (...) {
        watcher->end();
        throw;
    }
    watcher->end();
    auto faults = watcher->findFaults();
    if (!folder.empty() && !faults.empty()) watcher->save(folder);
    return faults;
}

} // namespace game::play
