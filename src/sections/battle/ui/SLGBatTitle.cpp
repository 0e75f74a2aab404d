#include "sections/battle/ui/SLGBatTitle.h"

#include "basic/component/button/QmButton.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBattleMapBase.h"
#include "component/Placing.h"
#include "sections/battle/SLGBattle.h"
#include "sections/battle/state/SLGMainMap.h"
#include "sections/battle/state/SLGMainMapPlayer.h"

namespace game {

using Ui = UiBaseConfig;

namespace {

// In pixels of the design
constexpr double titleWidth = 300, titleHeight = 66, wingWidth = 340, wingHeight = 76, roundWidth = 250,
                 roundHeight = 56;

SLGBattle& window() { return SLGBattle::instance(); }

} // namespace

// --- A wing

double SLGTitleWing::width() const { return Ui::px(wingWidth); }

void SLGTitleWing::resetWing(int side, const rt::Ref<General>& general)
{
    show();
    parts_.giveBackAll();
    side_ = side;
    general_ = general;
    if (!general) return;

    const rt::Rect box{0, 0, width(), Ui::px(wingHeight)};
    const auto head = parts_.keep(GenCIconBtn::borrow(), "def");
    const auto name = parts_.keep(makeText(QmTFStyle::Fight_genName_TF, general->name(), 2), "def");
    head->resetCirIconBtn(general, CirIconBase::SIZE_TYPE1);
    head->removeTouch();
    const double edge = Ui::leftGap4(), inner = edge + head->width() + Ui::px(6);
    shrinkTo(*name, std::min(width(), (Ui::stageW() - SLGBatTitle::titleBkWidth()) / 2) - inner - edge);
    head->moveTo(side ? width() - edge - head->width() : edge, (box.height - head->height()) / 2);
    name->moveTo(side ? width() - inner - name->width() : inner, (box.height - name->height()) / 2);
    addChild(parts_.keep(makeImage(side ? "battle_wing1" : "battle_wing0", NAME, box), "def"));
    addChild(head);
    addChild(name);
}

void SLGTitleWing::disposeUiFun()
{
    parts_.giveBackAll();
    general_ = nullptr;
}

// --- The title

double SLGBatTitle::titleBkWidth() { return Ui::px(titleWidth); }
double SLGBatTitle::titleBkHeight() { return Ui::px(titleHeight); }

void SLGBatTitle::resetSLGTitle()
{
    show();
    parts_.giveBackAll();
    Battle& battle = *window().battle();
    const double top = Ui::verSpace1();
    for (const int side : {0, 1}) {
        const auto wing = wings_[std::size_t(side)] = parts_.keep(SLGTitleWing::borrow(), "def");
        const auto chief = side ? battle.genList().getDefChiefGeneral() : battle.genList().getBatMainGeneral();
        wing->resetWing(side, battle.isBatRunning() ? chief : nullptr);
        wing->moveTo(side * (width() - wing->width()), top);
        addChild(wing);
    }

    const rt::Rect box{(width() - titleBkWidth()) / 2, top + Ui::px(wingHeight - titleHeight) / 2, titleBkWidth(),
                       titleBkHeight()};
    const auto name = parts_.keep(makeText(QmTFStyle::battle_bigTitle_TF, battle.name()), "def");
    shrinkTo(*name, box.width - Ui::leftGap1());
    centreIn(*name, box);
    addChild(parts_.keep(makeImage("lzdi_biaotidi", NAME, box), "def"));
    addChild(name);
    refreshBatRndTF();
}

void SLGBatTitle::disposeUiFun()
{
    parts_.giveBackAll();
    wings_ = {};
}

void SLGBatTitle::setAtvCity(const rt::Key& cityKey)
{
    if (const auto rider = SLGMainMapPlayer::instance().getRiderFromStandCityKey(cityKey))
        setTeamAtvGen(rider->general()->masterId(), rider->general());
}

void SLGBatTitle::setTeamAtvGen(std::string_view teamId, const rt::Ref<General>& general)
{
    if (!showing()) return;
    const bool isEnemy = teamId == rules::Board::enemy;
    wings_[isEnemy]->setGeneral(general);
    wings_[isEnemy]->setColorMask(true);
    wings_[!isEnemy]->setColorMask(false);
}

// --- At the bottom of the window

void SLGBatTitle::refreshBatRndTF()
{
    parts_.giveBackAll("round");
    const rt::Value index = window().batObj()["rndIndex"];
    if (!showing() || index.isNothing() || index.number() < 0) return;

    const auto words = makeText(QmTFStyle::SkillNumQian_TF,
                                rt::textOf(say("battle_rndTF_left", rt::record({{"rndIndex", index.number() + 1}})),
                                           ConBattleMapBase::instance().getBatRndNumLmt(), say("battle_rndTF_right")));
    // The picture runs on beyond the edge of the stage: its left half holds the words.
    const double half = std::max(Ui::px(roundWidth), words->width() + Ui::leftGap1()), gap = Ui::leftGap3();
    const rt::Rect box{Ui::stageW() - gap - half, Ui::stageH() - Ui::px(roundHeight) - gap, 2 * half,
                       Ui::px(roundHeight)};
    words->moveTo(box.x + half - words->width(), box.y + (box.height - words->height()) / 2);
    window().bottomSprite()->addChild(parts_.keep(makeImage("pvp_down_bar", NAME, box), "round"));
    window().bottomSprite()->addChild(parts_.keep(words, "round"));
}

void SLGBatTitle::showOrders(Orders orders)
{
    parts_.giveBackAll("orders");
    if (!showing() || orders == NOBODY_ACTS) return;

    const auto row = parts_.keep(rt::make<rt::Sprite>(), "orders");
    const auto words =
        makeText(QmTFStyle::Fight_genName_TF, say(orders == ENEMY_ACTS ? "battle_enemyTurn" : "battle_hint"), 2);
    const auto stay = orders == PLAYER_ACTS
                          ? parts_.keep(QmButton::borrow(QmButtonStyle::BtnB_V1, "SLGBattle_stay"), "orders")
                          : nullptr;
    const double gap = Ui::leftGap3(), wide = words->width() + (stay ? gap + stay->width() : 0), high = Ui::px(76);
    const double scale = std::min(1.0, (Ui::stageW() - gap) / wide); // a long phone is narrow for its letters
    const double band = std::min(wide + Ui::px(260), Ui::stageW() / scale);
    setScale(*row, scale);
    row->addChild(makeImage("back_wait", NAME, {(wide - band) / 2, 0, band, high}));
    row->addChild(words);
    words->setY((high - words->height()) / 2);
    if (stay) {
        stay->setText(say("battle_stay"));
        stay->setMouseEvtFun(rt::handler(&SLGMainMap::instance(), &SLGMainMap::stay));
        putRightOf(*stay, *words, gap);
        row->addChild(stay);
    }
    const double aboveButtons = Ui::isHorVersionClient() ? 0 : Ui::modBtnH() + gap;
    row->moveTo((Ui::stageW() - scale * wide) / 2, Ui::stageH() - high - Ui::verSpace0() - aboveButtons);
    window().bottomSprite()->addChild(row);
}

} // namespace game
