#include "sections/fightshowA/FightLoadProcess.h"

#include "basic/fight/EffectTagCache.h"
#include "basic/fight/Fight.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/animation/PlayActionAnimation.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/progressBar/ProgressBar.h"

#include <set>

namespace game {

namespace {

using rt::Value;
using Names = std::set<std::string>;

constexpr int longestMs = 10000;
constexpr int coverFrames = 9; // that hide how everybody stands at the end of his way before the opening lets him walk
constexpr const char* ofEveryFight[] = {"hit",         "heal",    "fireStrike", "waterStrike", "lightningStrike",
                                        "earthStrike", "qmlz87",  "qmlz133",    "qmlz135",     "qmlz156",
                                        "qmlz160",     "qmlz191", "qmlz233",    "qmlz238",     "qmlz239"};

void addName(Names& names, const Value& particle)
{
    if (const auto name = particle.isText() ? particle : particle["name"]; name.truthy())
        names.insert(rt::toText(name));
}

void addParticlesOf(Names& names, const GenBase& figure)
{
    const auto addAll = [&](std::string_view key) {
        for (const auto& entry :
             EffectTagCache::entriesFor(SinglePlay::instance().playParticleCfg, key, figure.totalData()["main"],
                                        [](const Value&) { return true; }))
            addName(names, entry);
    };
    for (const auto& [action, frames] : figure.totalData()["baseAct"].entries())
        if (!SinglePlay::instance().skillCfg.has(action)) addAll(action.text());
    for (const char* list : {"skillList", "skillListB"}) {
        for (const auto& skill : figure.curStartData()[list].items()) {
            addAll(skill["id"].text());
            for (const auto& entry :
                 PlayActionAnimation::getParticleDataBySkill(*figure.curGeneral(), keyOf(skill["id"])).items())
                addName(names, entry);
        }
    }
}

} // namespace

void FightLoadProcess::showLoad(const Value& fight, const rt::Handler<void()>& ready)
{
    dispose();
    ready_ = ready;
    polling_.eachFrame(rt::handler(this, &FightLoadProcess::onFrame));
    deadline_.afterMs(longestMs, rt::handler(this, &FightLoadProcess::finish));
    for (const rules::SideRecord team : fight["startTeam"].items())
        for (const rules::FighterRecord member : team.members().items())
            if (!member.isCity()) rt::guarded(NAME, [&] { loadFigure(member); });

    Names names(std::begin(ofEveryFight), std::end(ofEveryFight));
    for (const auto& model : models_)
        addParticlesOf(names, static_cast<const GenBase&>(*model));
    for (const auto& buffer : SinglePlay::instance().bufferCfg.items())
        addName(names, buffer["particle"]);
    for (const auto& particle : FightData::perLoadPar().items())
        addName(names, particle);
    lacksParticles_ = true;
    world::BaseParticle::preloadParticle({.names = {names.begin(), names.end()},
                                          .callBackID = NAME,
                                          .callBack = rt::handler(this, [this] { lacksParticles_ = false; }),
                                          .position = FightCamera::instance().lookAt});
}

void FightLoadProcess::loadFigure(const Value& member)
{
    const auto figure = rt::make<GenBase>();
    figure->setVisible(false);
    figure->setData(member, member);
    figure->setExtWeapon();
    models_.push_back(figure);
}

void FightLoadProcess::onFrame()
{
    if (!lacksParticles_ && std::ranges::none_of(models_, [](const auto& model) { return model->loading(); })) finish();
}

void FightLoadProcess::finish()
{
    polling_.cancel();
    deadline_.cancel();
    ProgressBar::hideProgress(Fight::NAME, true, coverFrames);
    std::exchange(ready_, {})();
}

void FightLoadProcess::dispose()
{
    polling_.cancel();
    deadline_.cancel();
    ready_ = {};
    for (const auto& model : std::exchange(models_, {}))
        model->Release(0);
}

} // namespace game
