// The present chapter of the story: what is left to do in it, and its prize. A new one opens with a film.
//
//     if (Chapter::instance().isDue()) Sections::show(Chapter::NAME, NAME, Chapter::createParam());
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/button/ButtonBase.h"
#include "core/ModWinBase.h"
#include "core/ResumeMark.h"
#include "sections/chapter/data/OneChapter.h"

namespace game {

class KivChildItem;

class Chapter final : public ModWinBase
{
public:
    static constexpr auto NAME = "Chapter";
    static Chapter& instance() { return rt::singleton<Chapter>(); }

    static rt::Value createParam() { return rt::record(); }

    // --- For the map and the main screen
    static std::string getShowStr(); // one line; "" when the story is over
    static rt::Key nextMission();    // of those that he could do now
    static bool showChapterRed();    // that is a guide's mission
    // Its prize waits. Not for the first who asks after the window was closed, or that would open it again at once.
    bool isDue();

    void initComplete() override;
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;
    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    bool isFilm() const override { return bool(film_); }

private:
    friend Chapter& rt::singleton<Chapter>();
    Chapter() : ModWinBase(NAME) {}

    void doSecAutoStart() override;
    void showFun() override;
    void initEvtFun() override;

    // --- Its parts, from the top. Each gives the place where it ends.
    void refreshUi();
    double addBanner(rt::Sprite& window, double width);
    double addScene(rt::Sprite& window, double width, double top, double lowest);
    double addList(rt::Sprite& window, const rt::Rect& box);
    void addPrize(rt::Sprite& window, double width, double top);
    void fillRow(KivChildItem& cell);

    void onButton(ButtonBase& button);
    void goTo(const rt::Key& missId);
    void onData(const DataChange& change);
    static void close();

    void playOpening();
    void endOpening();

    OneChapter chapter_;
    int complete_ = 0;         // of its rows, as shown
    bool wasLeft_ = false;     // with its prize
    bool showMissAni_ = false; // the film is due
    ResumeMark mark_{"dormantLastTime"};
    std::vector<rt::Ref<Ani>> opening_;
    rt::Ref<rt::Sprite> film_;
};

} // namespace game
