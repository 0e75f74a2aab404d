// A settled stage with the nine layers, and screens that write down every hook that is called.
#pragma once

#include "core/Sections.h"
#include "tests/client/ui/SettledStage.h"
#include "utils/Notice.h"

// Gives screen tests a stage and turns hook calls, notices and reports into one line of text.
// Screens builds the layers, registers them with Sections and owns the Diary; each Screen is made
// from a Screens, registers itself and writes into that same Diary. Because all sources share one
// text, a test can check their order across screens. A test acts, then calls take, which returns
// what was written since the last take and empties it.
struct Diary : rt::Counted
{
    void write(const std::string& line) { text += (text.empty() ? "" : " ") + line; }
    std::string take() { return std::exchange(text, {}); }
    void onNotice(const rt::Key& notice, const rt::Value& data)
    {
        write(notice.text() + (data.isNothing() ? "" : "=" + rt::toText(data)));
    }
    void onReport(const rt::Report& report)
    {
        // Reports marked as errors are left out. The brackets set the others apart from hooks and
        // notices.
        if (!report.error) write("[" + std::string(report.text) + "]");
    }
    std::string text;
};

struct Screens : SettledStage
{
    explicit Screens(const DeviceRow& device = {}) : SettledStage(device)
    {
        const auto bottom = rt::make<rt::scene::View>(), top = rt::make<rt::scene::View>();
        for (const auto& layer : {bottomLayer, topLayer})
            layer->setStageRoot(true);
        game::Sections::init();
        // The two views are shared by all types, while each type gets sprites of its own. They are
        // added in the order of the types, so a later type lies above an earlier one.
        for (std::size_t i = 0; i < game::sectionTypes; ++i) {
            const auto behind = rt::make<rt::Sprite>(), before = rt::make<rt::Sprite>();
            bottomLayer->addChild(behind);
            topLayer->addChild(before);
            game::Sections::registerContains(game::SectionType(i), {bottom, behind, top, before});
        }
        // The capture copies the Ref, so the diary lives as long as the sink that writes to it.
        rt::setReportSink([diary = diary](const rt::Report& report) { diary->onReport(report); });
    }
    void hear(const rt::Key& notice) const
    {
        game::Notice::addEventListener("Test", notice, rt::handler(diary.get(), &Diary::onNotice));
    }
    std::string take() const { return diary->take(); }

    const rt::Ref<rt::Sprite> bottomLayer = rt::make<rt::Sprite>(), topLayer = rt::make<rt::Sprite>();
    const rt::Ref<Diary> diary = rt::make<Diary>();
};

// Writes "A:reset 1". What a hook does or answers besides stands in "on"; without that it agrees.
struct Screen : game::Section
{
    Screen(const Screens& screens, const game::SectionRow& row) : Section(row), diary(screens.diary)
    {
        game::Sections::regist(*this);
    }
    // Leaves no line in the diary, so a test sees only the effect of the answer.
    bool isExcuteEnable() override { return !on.contains("ask") || on.at("ask")(); }
    bool reset(const rt::Value& actPar) override { return hook("reset", " " + name(actPar)); }
    void initComplete() override { hook("ready"); }
    bool dormant(const rt::Key& next) override { return hook("dormant", " " + next.text()); }
    void coveredWhole() override
    {
        // Written only if a test has put something under this name, so other expected texts need
        // not mention covering.
        if (on.contains("covered")) hook("covered");
    }
    void stop(bool dispose) override { hook("stop", dispose ? " all" : ""); }
    void disActPar(const rt::Value& actPar) override { hook("back", " " + name(actPar)); }
    bool tryDoEscapeEvtFun() override { return on.contains("escape") && on.at("escape")(); }

    using Section::name;
    // A record is written by its field n and anything else as it is: {n: 2, tag: here} gives 2,
    // and 5 gives 5.
    static std::string name(const rt::Value& actPar) { return rt::toText(actPar["n"].orElse(actPar)); }
    bool hook(const std::string& which, const std::string& with = {})
    {
        // The line is written before the deed runs, so whatever the deed causes stands after it,
        // as in "A:reset 1 C:reset 7".
        diary->write(name().text() + ":" + which + with);
        return !on.contains(which) || on.at(which)();
    }

    const rt::Ref<Diary> diary;
    std::map<std::string, std::function<bool()>> on;
};
