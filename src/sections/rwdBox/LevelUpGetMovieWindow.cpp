#include "sections/rwdBox/LevelUpGetMovieWindow.h"

#include "basic/component/button/QmButton.h"
#include "basic/component/cirIcon/GenCIconBtn.h"
#include "basic/component/general/GenCard.h"
#include "basic/component/general/GenGradeItem.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/component/text/SpecialNameText.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "sections/rwdBox/RwdListBox.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using Box = RwdListBox;

constexpr auto usualSound = "sou_currencyup";
const std::map<std::string_view, const char*> sounds{
    {Box::VIP, "sou_vipup"},           {Box::CITY, "sou_cityup"},
    {Box::DRUG, "sou_Danup"},          {Box::SKILL, "sou_Skillup"},
    {Box::WINE, "sou_tavernup"},       {Box::LIANG_CANG, "sou_granaryup"},
    {Box::QIAN_KU, "sou_moneyup"},     {Box::EQUIP, "sou_equipmentup"},
    {Box::CITY_GET, "sou_Getthecity"}, {Box::GEN_GRADE, "ext_gen_gradeUp"},
    {Box::GEN_UP_PVT, "sou_Generals"}, {Box::GEN_CHANGE_AREA, "sou_Generals"},
};

constexpr auto shadeLayer = "1426_2885203561";
constexpr std::array attributes{"cmd", "agi", "iq", "frc"};
constexpr double cardWidth = 115; // in pixels of the film
constexpr rt::Rect levelBox{0, 0, 81, 47};

std::string messageOf(const rt::Value& data)
{
    const std::string text = rt::toText(data["msg"].orElse(""));
    const int lit = rt::toInt(data["nowTujianNum"]);
    if (lit <= 0) return text;
    return text + "\n" + say("tujian_shoujiNum", rt::record({{"num0", lit - 1}, {"num1", lit}}));
}

} // namespace

LevelUpGetMovieWindow::LevelUpGetMovieWindow(const rt::Value& data, const Confirmed& onComplete) : RwdWindow(NAME)
{
    const std::string kind = rt::toText(data["type"]);
    const AniParam slots = kind == Box::GEN_GRADE ? gradeSlots(data["extPar"])
                           : kind == Box::CITY    ? citySlots(data["extPar"])
                                                  : AniParam();
    if (const auto film = playOverStage(*this, kind, slots)) film->setDisplayObjectExt(shadeLayer, {4, 2});
    playSound(sounds.contains(kind) ? sounds.at(kind) : usualSound);

    const auto button = add(*this, QmButton::borrow(QmButtonStyle::BtnA_V2, rt::textOf(NAME, "_reward_get_SureBtn")));
    button->setType(2);
    button->setText(say("reward_get_SureBtn"));
    button->setMouseEvtFun(rt::handler(this, [onComplete] { onComplete(); }));
    button->moveTo((Ui::stageW() - button->width()) / 2, Ui::stageH() - Ui::verSpace4() - button->height());
    addMessage(messageOf(data), button->y() - Ui::verSpace4());
    if (const auto general = data["general"].as<General>()) addGeneral(general);
}

// --- Slots

AniParam LevelUpGetMovieWindow::gradeSlots(const rt::Value& changes)
{
    AniParam slots;
    const auto now = UGenList::instance().getMyGeneral(NAME, rt::toText(changes["gid"].orElse("")));
    if (!now) return slots;
    const rt::Value record = rt::deepCopy(now->genObj());
    for (int i = 0; const char* key : attributes) {
        const int value = rt::toInt(record[key]), rise = rt::toInt(changes[rt::textOf(key, "Change")]);
        const int limit = now->genStatus().getStRealLmt(key);
        const int limitRise = rt::toInt(changes[rt::textOf(key, "LmtChange")].orFalsy(rise));
        record.set(key, value - rise);
        const auto line = rt::make<GenGradeItem>();
        line->setData(ConGenStatusBase::instance().getStatusName(key), value - rise, limit - limitRise, value, limit);
        slots.image[rt::textOf("zi", i++)] = line;
    }
    const auto before = General::getObject(NAME);
    before->resetGeneral(now->id(), record);
    for (const auto& [slot, general, grade] : {std::tuple{"head0", before, now->grade() - 1}, {"head1", now, -1}}) {
        const auto card = add(*this, GenCard::borrow());
        card->setNeedShowAni(false);
        card->resetCard(general);
        card->unsetWhiteMask();
        card->setGrade(grade);
        setScale(*card, cardWidth / card->width());
        card->removeFromParent(); // the film takes it
        slots.image[slot] = card;
    }
    return slots;
}

AniParam LevelUpGetMovieWindow::citySlots(const rt::Value& extra)
{
    AniParam slots;
    if (extra["lv"].isNothing()) return slots;
    const auto level = makeText(QmTFStyle::LC_des_TF, rt::toText(extra["lv"]), 1);
    level->setFontSize(level->fontSize() / Ui::standardScale());
    centreIn(*level, levelBox);
    slots.image["level"] = level;
    return slots;
}

// --- Beside the film

// His name stands on a plaque behind him, written where he does not cover it.
void LevelUpGetMovieWindow::addGeneral(const rt::Ref<General>& general)
{
    const auto face = add(*this, GenCIconBtn::borrow());
    face->resetCirIconBtn(general, CirIconBase::SIZE_TYPE2);
    face->moveTo(Ui::centerX(), 0.45 * (Ui::stageH() - face->height()));
    const auto plaque = rt::make<rt::Sprite>();
    const auto name = add(*plaque, rt::make<SpecialNameText>());
    name->setName(general->name(), general->zi());
    setScale(*name, Ui::standardScale());
    const double covered = 0.3 * face->width(), rim = Ui::leftGap3();
    name->moveTo(covered, rim);
    plaque->insertChild(makeImage("fk_card0_1", NAME, {0, 0, covered + name->width() + rim, name->height() + 2 * rim}),
                        0);
    plaque->moveTo(face->x() + 0.7 * face->width(), face->y() - plaque->height() / 2);
    insertBelow(plaque, *face);
}

void LevelUpGetMovieWindow::addMessage(const std::string& text, double bottom)
{
    if (text.empty()) return;
    const auto line = add(*this, SplitComponent::borrow(SplitStyle::LINE_H1));
    line->moveTo((Ui::stageW() - line->width()) / 2, bottom);
    const auto words = add(*this, makeText(QmTFStyle::LevelUp_TF, text, 2));
    words->setMultiLine(true);
    words->setHAlign("center");
    words->setWidth(Ui::standardWidth2());
    words->moveTo((Ui::stageW() - words->width()) / 2, bottom - Ui::verSpace2() - words->height());
}

} // namespace game
