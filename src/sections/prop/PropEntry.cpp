#include "sections/prop/PropEntry.h"

#include "ani2d/AniResource.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/verifying/Verifying.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "sections/prop/UGenPieceStore.h"
#include "sections/prop/UPropStore.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Entry
{
    const char *screen, *animation;
    rt::Value (*param)();
};
constexpr Entry entries[]{{UGenPieceStore::NAME, "shangdian_suipian", [] { return UGenPieceStore::createParam(); }},
                          {UPropStore::NAME, "shangdian_beibao", [] { return UPropStore::createParam(); }}};

constexpr auto scene = "scene";

} // namespace

void PropEntry::showFun()
{
    ModWinBase::showFun();
    bottomSprite()->setVisible(true);
    runCurModule();
}

void PropEntry::hideFun()
{
    stopCurModule();
    bottomSprite()->setVisible(false);
    ModWinBase::hideFun();
}

void PropEntry::runCurModFun()
{
    AniResource::readyAniData(Verifying::isShopBackVerifying() ? "replace_shangdian_bg" : "shangdian_bg",
                              rt::handler(this, &PropEntry::putBackground));
    for (const Entry& entry : entries)
        AniResource::readyAniData(entry.animation, rt::handler(this, [this, &entry] {
                                      const bool isNew =
                                          curModRunning() && readyEntries_.insert(entry.animation).second;
                                      if (isNew && readyEntries_.size() == std::size(entries)) putEntries();
                                  }));
}

void PropEntry::stopCurModFun()
{
    giveBackAll(scene);
    hasBackground_ = false;
    readyEntries_.clear();
}

void PropEntry::putBackground(const rt::Key& aniKey)
{
    if (!curModRunning() || std::exchange(hasBackground_, true)) return;
    const auto room = keep(rt::make<Backdrop>(aniKey, rt::Rect{0, 0, modStageW(), double(Ui::stageH())}), scene);
    bottomSprite()->insertChild(room, 1); // on the window's ground
}

void PropEntry::putEntries()
{
    const double count = std::size(entries);
    for (int i = 0; const Entry& entry : entries) {
        const auto film = keep(AniMovie::borrow(), scene);
        film->resetAniMovie(entry.animation);
        film->gotoAndPlay(i); // so that no two move in step
        setScale(*film, Ui::standardScale());
        const double width = Ui::px(film->realWidth()), height = Ui::px(film->realHeight());
        const double gap = (modStageW() - count * width) / (count + 1);
        film->moveTo(gap + i * (width + gap), Ui::bottomY1() - Ui::verSpace2() - height);
        bottomSprite()->addChild(film);
        onTap(*film, NAME, rt::textOf("animationKeyClick", i++), {film->x(), film->y(), width, height}, [this, &entry] {
            if (Sections::show(entry.screen, NAME, entry.param())) hide();
        });
    }
}

} // namespace game
