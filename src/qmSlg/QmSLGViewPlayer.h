// What is seen of a fight on a grid: the figures, what the chosen one could do and what it would cost, and then the
// steps, blows, flames and falls of which the rules tell.
#pragma once

#include "basic/component/RndAniMovie.h"
#include "basic/fight/OwnParticle.h"
#include "basic/usrdtsystem/rules/GridFight.h"
#include "qmSlg/GridFightBars.h"
#include "qmSlg/GridFigure.h"
#include "slg/extInterface/ISLGExtFtInterface.h"
#include "utils/Subscriptions.h"

namespace game {

class QmSLGViewPlayer final : public rt::Counted, public ISLGExtViewPlayer, Subscriptions
{
public:
    static constexpr auto NAME = "QmSLGViewPlayer";
    static QmSLGViewPlayer& instance() { return rt::singleton<QmSLGViewPlayer>(); }
    using GridFight = rules::GridFight;
    using Who = GridFight::Who;

    void showSituation() override;
    bool isPlaying() const override { return !steps_.empty(); }
    void dispose() override;

    void play(const std::vector<GridFight::Event>& events);
    void showPlan(bool isLed = false);       // of QmSLGFtCtrl. He who is led is at once where the finger is
    int cellUnder(double x, double y) const; // or under the figure there; -1 beside the board

private:
    friend QmSLGViewPlayer& rt::singleton<QmSLGViewPlayer>();
    QmSLGViewPlayer() = default;

    struct Number // it rises and fades
    {
        rt::Ref<rt::Node2D> node;
        double ms = 0;
    };
    struct Flame
    {
        rt::Ref<rt::scene::Container> stand;
        OwnParticle particle;
    };

    GridFigure& of(Who who) const { return *figures_[std::size_t(who.team)][std::size_t(who.member)]; }
    void mark(int cell, const char* picture);
    void showBlows(const GridFight& fight, Who who);
    void showFlames(const GridFight& fight, const GridFight::Order& order, Who who);
    void foretell(Who who, int harm, bool isAimedAt) const;

    // --- Playing
    using Step = std::function<bool()>; // called each frame until it says that it is done
    void then(std::function<void()> work);
    void pause(int ms);
    void playWalk(const GridFight::Event& event);
    void playBlow(const GridFight::Event& event, const char* sound);
    void playFire(const GridFight::Event& event);
    void playGuard(const GridFight::Event& event);
    void wound(const GridFight::Event& event, const char* effect, const char* sound);
    void settle();
    void settleNow();
    void showFires();
    void onFrame();

    std::vector<std::vector<rt::Ref<GridFigure>>> figures_;
    std::vector<rt::Ref<rt::scene::Mesh>> marks_;
    std::map<int, Flame> flames_; // by cell
    std::vector<Number> numbers_;
    std::deque<Step> steps_;
    GridFightBars bars_;
    rt::Borrowed<RndAniMovie> roundMovie_;
    int shownRound_ = -1;
    std::int64_t lastFrameMs_ = 0;
};

} // namespace game
