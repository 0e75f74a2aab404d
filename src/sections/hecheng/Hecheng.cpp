/*
 * Runs the forge's window, whose pages are drawn by HechengUI, and opens a bench for the recipe
 * that is tapped. HechengUI knows which page is showing, and the window asks it both when it runs
 * and when its close button is pressed. Every tap arrives in onRecipe, where a recipe's inFun
 * picks the bench from a table.
 */
#include "sections/hecheng/Hecheng.h"

#include "basic/language/Say.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Forge.h"
#include "core/Sections.h"
#include "sections/hecheng/ui/HechengUI.h"
#include "utils/sound/SoundManager.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

namespace forge = rules::forge;

constexpr auto usualBench = "WupinHechengMod", treatments = "HjCfMod";
// The right side holds section names, which need not match class names: EquipAndPropHechengMod is
// registered as "EquipAndHechengPropMod". Functions not listed here go to usualBench.
constexpr std::pair<const char*, const char*> benches[]{{forge::GUYUANFUN, "EquipAndHechengPropMod"},
                                                        {forge::TONGXINGFUN, "EquipAndHechengPropMod"},
                                                        {forge::MATERIALFENJIEFUN, "EquipFenjieMod"},
                                                        {forge::MATERIALUPFUN, "MaterialUpMod"},
                                                        {forge::TUZHIGETFUN, "TuzhiHechengMod"},
                                                        {forge::EQUIPHECHENGFUN, "EquipHechengMod"},
                                                        {forge::CUIFUFUN, treatments},
                                                        {forge::HOUJIAFUN, treatments},
                                                        {forge::JIEFENG, treatments}};

Key benchOf(const Value& recipe)
{
    for (const auto& [function, bench] : benches)
        if (recipe["inFun"] == function) return bench;
    return usualBench;
}

void onAnswer(const Key& /*notice*/, const Value& answer)
{
    // The event also brings answers meant for other activities, so the sound is tied to this
    // window's name.
    if (answer["atvId"] == Hecheng::NAME) SoundManager::instance().PlaySound("sou_duanzao");
}

} // namespace

std::string Hecheng::getTimeOpenStr(const Key&, const Key&) const
{
    const std::string tip = say("hecheng_tip");
    // A text that is not found comes back as its own key, which must not be shown to the player.
    return tip == "hecheng_tip" ? "" : tip;
}

bool Hecheng::dormant(const Key& nextSecName)
{
    return SectionRow::leavesAsIs(nextSecName.text(), Beneath::PAGE) || AtvModWinBase::dormant(nextSecName);
}

void Hecheng::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    listen(Logic105Editor::ATV_LIST_DISPATCH_EVT, rt::handler(&onAnswer));
}

void Hecheng::disposeEvtFun()
{
    // HechengUI is a singleton and outlives the window, so its page has to be cleared here.
    HechengUI::instance().disposeUI();
    AtvModWinBase::disposeEvtFun();
}

void Hecheng::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    if (const Key animation = keyOf(getAtvConfig()["animationId"])) setAnimationId(animation);
    // Shows the page HechengUI already stands on, not a fixed first one.
    showPage(HechengUI::instance().uiType());
}

void Hecheng::showPage(int uiType)
{
    HechengUI::instance().showUI(uiType, *bottomSprite(), canvasWidth(), stX(), stY(),
                                 rt::handler(this, &Hecheng::onRecipe));
}

void Hecheng::onRecipe(const Value& recipe)
{
    // Nothing instead of a recipe means that the player goes on to the list of recipes.
    if (recipe.isNothing()) return showPage(HechengUI::RECIPES);
    setCloseBtnVisible(false);
    const Key bench = benchOf(recipe);
    const Value param = rt::record({{"obj", recipe}, {"missId", sectionSwitch()["missId"]}});
    // Three functions share this bench, so it has to be told which one was meant.
    if (bench.text() == treatments) param.set("type", recipe["inFun"]);
    Sections::show(bench, NAME, param);
}

void Hecheng::clickCloseBtnEvt(ButtonBase& button)
{
    // From the recipes the button leads back to the introduction; from elsewhere it is handled by
    // the base.
    if (HechengUI::instance().uiType() == HechengUI::RECIPES) return showPage(HechengUI::INTRODUCTION);
    AtvModWinBase::clickCloseBtnEvt(button);
}

} // namespace game
