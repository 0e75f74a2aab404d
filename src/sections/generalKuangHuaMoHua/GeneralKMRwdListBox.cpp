#include "sections/generalKuangHuaMoHua/GeneralKMRwdListBox.h"

#include "basic/component/button/QmButton.h"
#include "basic/component/button/QmButtonStyle.h"
#include "basic/component/sani/HalfBody.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/rules/Transformations.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "sections/general/GenWords.h"
#include "sections/message/Sheet.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// In the pixels of the film
constexpr rt::Point filmSize{800, 1200};
constexpr double figureWidth = 640, digitSide = 200;

} // namespace

bool GeneralKMRwdListBox::reset(const rt::Value& actPar)
{
    if (showing() && mark_.isOn(actPar)) return true;
    stop(true);
    return actPar.isRecord() && ModWinBase::reset(actPar);
}

bool GeneralKMRwdListBox::dormant(const rt::Key& nextSecName)
{
    return SectionRow::leavesAsIs(nextSecName.text(), Beneath::PRIZE) && mark_.put(sectionSwitch());
}

void GeneralKMRwdListBox::stop(bool)
{
    mark_.clear();
    release();
}

void GeneralKMRwdListBox::initUiFun()
{
    ModWinBase::initUiFun();
    const rt::Rect stage{0, 0, Ui::stageW(), Ui::stageH()};
    const auto shade = keep(makeImage("@color@0xF00C0708", NAME, stage));
    bottomSprite()->addChild(shade);
    TouchObjects::add(shade.get(), NAME, "shade", stage);

    const double width = Ui::rightSideModStageW(), height = width * filmSize.y / filmSize.x;
    const auto film = keep(rt::make<Backdrop>(
        rt::toInt(sectionSwitch()["kmType"]) == rules::TMOHUA ? "km_mohua" : "km_kuanghua",
        rt::Rect{(stage.width - width) / 2, (stage.height - height) / 2, width, height}, filmParts()));
    film->setClipRect(stage); // its glow has no edge
    bottomSprite()->addChild(film);
    SoundManager::instance().PlaySound("sou_kmDrums");

    const auto close = keep(QmButton::borrow(QmButtonStyle::BtnA_V2, rt::textOf(NAME, "_kmLevelUp")));
    close->setText("确定");
    close->setLabel("kmLevelUp");
    close->setMouseEvtFun(rt::handler(this, [] { Sections::clearSection(NAME); }));
    close->moveTo((stage.width - close->width()) / 2, stage.height - Ui::verSpace2() - close->height());
    topSprite()->addChild(close);
}

AniParam GeneralKMRwdListBox::filmParts()
{
    const rt::Value told = sectionSwitch();
    const int level = rt::toInt(told["kmLevel"]);
    AniParam parts;
    parts.image["shuzi"] =
        keep(makeImage(rt::textOf(rt::toInt(told["kmType"]) == rules::TMOHUA ? "shuzi_m" : "shuzi_k",
                                  rules::isWithin(level, 1, rules::transformationLevels) ? level : 1),
                       NAME, {0, 0, digitSide, digitSide}));
    const auto general = UGenList::instance().getMyGeneral(NAME, keyOf(told["genKey"]));
    if (!general || !hasFigure(*general)) return parts;
    for (const char* layer : {"renwu", "yingzi"}) {
        const auto figure = keep(HalfBody::borrow());
        figure->resetHalfBody(general->id(), HalfBody::TYPE0, general);
        figure->start();
        setScale(*figure, figureWidth / figure->width());
        parts.image[layer] = figure;
    }
    parts.image["yingzi"]->setTint(0);
    return parts;
}

} // namespace game
