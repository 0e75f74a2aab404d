/*
 * Draws the random parts of the new king and lets the player draw them again. Each view takes in
 * what was chosen before through refresh() or refreshForCreate(), and then builds a new sheet from
 * its state; story, first piece and skills are drawn only where they are missing. A button changes
 * the state first and then has the sheet built anew. ChooseInfo writes its result straight into
 * data_, while the other views leave theirs in public members, to be read from outside.
 */
#include "sections/createcustgeneral/ui/DrawnViews.h"

#include "BaseFun.h"
#include "basic/component/bar/TipBar.h"
#include "basic/component/general/GenMinorIcon.h"
#include "basic/component/icon/IconBase.h"
#include "basic/component/prop/PropIcon.h"
#include "basic/component/skill/SkillCardList.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "basic/usrdtsystem/prop/PropExtBase.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "sections/createcustgeneral/data/SkillChangeManager.h"
#include "sections/general/detail/GenMainSkillBtnView.h"
#include "sections/message/Sheet.h"
#include "sections/prop/PropDetail.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Ui = UiBaseConfig;

// The cell is the key under which a piece lies in equipObj, and the touchKey names its icon for
// taps. The second nameKey is for the secretary role, the first for others.
struct Slot // by the kind of equipment
{
    const char *cell, *touchKey;
    const char* nameKey[2]; // by his role type
};
// The order counts: a place in this table is the kind that drawPiece() shuffles, the index into
// byKind in candidatesOf(), and what getPropExtType() is compared with.
constexpr Slot slots[] = {{"mainWpn", "mainEqu", {"createGen_wuqi", "createGen_wuqi"}},
                          {"extWpn", "gongjianEqu", {"createGen_qianggong", "createGen_yingnu"}},
                          {"cloth", "kajiaEqu", {"createGen_kaijia", "createGen_shanpao"}},
                          {"horse", "zuojiEqu", {"createGen_zuoqi", "createGen_zuoqi"}}};

// Who holds the skills while they are looked at.
constexpr auto templateCfg =
    R"({"xing": "书", "ming": "吏", "zi": "", "intro": "掌管名册的人。", "roleType": 1, "sex": 0,
    "quality": 1, "ageType": 2, "kingSign": 0, "w0TypeList": [8, 11], "w1TypeList": [], "cmdLmt": 369, "frcLmt": 288,
    "iqLmt": 568, "agiLmt": 409, "cmdInit": 0, "frcInit": 0, "iqInit": 0, "agiInit": 0, "modelId": "gm1006",
    "iconId": "gh1032"})";

// Made from the table id alone, for showing a piece that nobody owns yet.
rt::Ref<Prop> pieceOf(const Key& propId)
{
    const auto piece = rt::make<Prop>();
    piece->resetProp(propId);
    return piece;
}

// Cuts by UTF-8 character, not by byte. Bytes of the form 10xxxxxx continue a character, so a
// three-byte Chinese one moves end from 1 to 3, where the next character starts. Empty text gives
// an empty string.
std::string firstCharacterOf(std::string_view text)
{
    std::size_t end = 1;
    while (end < text.size() && (text[end] & 0xC0) == 0x80)
        ++end;
    return std::string(text.substr(0, end));
}

// Of one among so many that stand side by side in the sheet's middle.
double xInRow(const Sheet& sheet, int place, int count, double width)
{
    // The gap shrinks when the sheet is narrow and may fall below zero, so that wide items overlap
    // instead of running out of it. With middle 400, four items of 100 and a gap of 20, the first
    // stands at 400 - 240 + 10 = 170 and the last ends at 630, as far from the middle on either
    // side.
    const double gap = std::min(Ui::leftGap2(), (sheet.width() - 2 * Ui::leftGap2()) / count - width);
    return sheet.middle() + (place - count / 2.0) * (width + gap) + gap / 2;
}

} // namespace

// --- His story

void ChooseInfo::refresh()
{
    // Only when there is none, so a player who comes back finds the story he left.
    if (data_.intro.empty()) drawIntro();
    const auto page = newSheet("createGen_infoTitle").add(rt::make<TextBack>());
    // The order is fixed: setWH() picks picture and text style by the type and creates the words
    // that setText() fills.
    page->resetType(TextBack::PAGE);
    page->setWH(sheet().right() - sheet().left(), Ui::px(320), true);
    page->setText(data_.intro);
    sheet().centre(*page, Ui::standardGap2());
    sheet().centre(*addTextButton("btn_shuaxinjianjie",
                                  [this] {
                                      drawIntro();
                                      refresh();
                                  }),
                   Ui::standardGap2());
}

void ChooseInfo::drawIntro()
{
    // [name] takes all of data_.xing, [xing] just its first character. Only the first occurrence
    // of each is filled, so a text in the table should hold each mark once.
    const std::string named = rt::replaceFirst(ConCreateGen::instance().getRandomInfo(), "[name]", data_.xing);
    data_.intro = rt::replaceFirst(named, "[xing]", firstCharacterOf(data_.xing));
}

// --- His kinds of weapon

void PropChangeView::refreshForCreate(int sex, int roleType, const Value& w0TypeList)
{
    offered_ = ConCreateGen::instance().getCanWuList(sex, roleType);
    // A copy, because toggle() changes the list in place and the caller's own must not change with
    // it.
    equTypeArr = rt::deepCopy(w0TypeList);
    show();
}

void PropChangeView::show()
{
    const auto& items = ConPropBase::instance();
    const double top = newSheet("createGen_wuqiTitle").end + Ui::verSpace5();
    for (int place = 0; const Value kind : offered_.items()) {
        const auto icon = sheet().add(PropIcon::borrow());
        icon->resetPropIcon(pieceOf(items.getEquTypeDefaultEquipId(rt::toInt(kind))), IconBase::SIZE_TYPE1);
        icon->unsetLv();
        icon->unsetNum();
        const bool isChosen = equTypeArr.indexOf(kind) >= 0; // a tick on it would look like a part of the blade
        if (!isChosen) icon->setAlpha(unchosen);
        icon->moveTo(xInRow(sheet(), place++, offered_.size(), icon->width()), top);
        onTap(*icon, WIZARD, rt::textOf("weapon", kind), [this, kind] { toggle(kind); });
        const std::string words = items.getEquTypeName(0, rt::toInt(kind));
        const auto name =
            sheet().label(isChosen ? "<#6ee06a>【" + words + "】</#>" : words, 0, 0, 0, QmTFStyle::Title_TF1);
        centreIn(*name, {icon->x(), top + icon->height(), icon->width(), Ui::verSpace6()});
        // The icons are placed by hand, so the end has to be moved below their names for the hint
        // to follow there.
        sheet().end = top + icon->height() + Ui::verSpace6();
    }
    addHint(sayNum("createGen_wuqiTip", rules::kingWeaponKinds));
}

// The place is looked up before anything changes, so a kind just added is not taken out again by
// the next line. With a limit of two, [8, 11] and a tap on 9 give [8, 11, 9] and then [11, 9]; a
// tap on 9 leaves [11], and a tap on 11 then does nothing, since one kind must remain.
void PropChangeView::toggle(const Value& kind)
{
    const int place = equTypeArr.indexOf(kind);
    if (place < 0) equTypeArr.push(kind);
    if (place >= 0 && equTypeArr.size() > 1) equTypeArr.removeAt(place);
    if (equTypeArr.size() > rules::kingWeaponKinds) equTypeArr.shift();
    show();
}

// --- His first piece

void PropAddChangeView::refreshForCreate(int roleType, const Value& equTypeArr, const Value& recorded)
{
    roleTypeUse_ = roleType;
    equTypeArrUse_ = equTypeArr;
    // Without a list of weapon kinds nothing is drawn, and equipObj keeps what it had.
    if (equTypeArr.isNothing()) return;
    equipObj = recorded;
    // A recorded piece is shown again as it was; only an empty record leads to a draw.
    if (recorded.size() == 0) drawPiece();
    show();
}

// A copy: the table's own lists stay as they are.
Value PropAddChangeView::candidatesOf(int extType) const
{
    const auto& table = ConCreateGen::instance();
    // One of the kinds he masters, by chance, so the weapon offered is one he can use; -1 stands
    // for none.
    const int weapon = equTypeArrUse_.size() ? rt::toInt(equTypeArrUse_[rt::randomIndex(equTypeArrUse_.size())]) : -1;
    const Value byKind[] = {table.getWuQi(weapon), table.getGongNu(roleTypeUse_), table.getKaiJia(roleTypeUse_),
                            table.getZuoQi()};
    // A kind without a list becomes an empty one, which drawPiece() passes over.
    return byKind[extType].orElse(rt::array()).slice(0);
}

// Into another slot than the last time, as long as another has candidates.
void PropAddChangeView::drawPiece()
{
    const int last = propId_ ? ConPropBase::instance().getPropExtType(propId_) : -1;
    const Value kinds = rt::array({0, 1, 2, 3});
    BaseFun::shuffleExchange(kinds);
    // The last slot goes to the end of the queue: [2, 0, 3, 1] after slot 0 becomes [2, 3, 1, 0].
    // It is used again only if the other three have nothing. At the first draw last is -1, which
    // is not found, and the order stays.
    if (const int place = kinds.indexOf(last); place >= 0) kinds.push(kinds.removeAt(place));
    for (const Value kind : kinds.items()) {
        const Value candidates = candidatesOf(rt::toInt(kind));
        if (candidates.size() == 0) continue;
        BaseFun::shuffleExchange(candidates);
        propId_ = keyOf(candidates[0]);
        // The whole record is replaced, so just one slot is ever filled by a draw. If no slot has
        // candidates, this is not reached and the former piece stays.
        equipObj = rt::record({{slots[rt::toInt(kind)].cell, rt::record({{"id", propId_}, {"lv", 0}})}});
        return;
    }
}

void PropAddChangeView::show()
{
    const double top = newSheet("createGen_equTitle").end + Ui::verSpace5(), side = Ui::EquipIconWH();
    std::string description;
    for (int place = 0; const Slot& slot : slots) {
        const auto icon = sheet().add(GenMinorIcon::borrow());
        icon->init(GenMinorIcon::EQU, side, slot.cell);
        icon->moveTo(xInRow(sheet(), place++, int(std::size(slots)), side), top);
        icon->refreshIconName(say(slot.nameKey[roleTypeUse_ == ConGenBase::ROLETYPE_SECRETARY]));
        // An empty slot still shows its icon and name; only the piece, its description and the tap
        // are left out.
        if (!equipObj[slot.cell].truthy()) continue;
        const auto piece = pieceOf(keyOf(equipObj[slot.cell]["id"]));
        icon->refreshEquProp(piece);
        description = piece->name() + "  " + EquStatus::getStatusTxt(*piece);
        // The handler holds its own reference to the piece, which is still needed long after
        // show() has returned.
        onTap(*icon, NAME, slot.touchKey,
              [piece] { Sections::show(PropDetail::NAME, NAME, PropDetail::createJustShowParam(piece)); });
    }
    sheet().end = top + side + Ui::standardGap2();
    addHint(description);
    sheet().centre(*addTextButton("btn_shuaxinzhuangbei",
                                  [this] {
                                      drawPiece();
                                      show();
                                  }),
                   Ui::verSpace5());
}

// --- His skills

void SkillChangeView::refresh(int sex, const Value& lists, const Value& details, int index)
{
    const auto& drawer = SkillChangeManager::instance();
    sexUse_ = sex;
    // An index outside the lists falls back to the first.
    skillSelectIndex = index >= 0 && index < rules::kingSkillLists ? index : 0;
    skillList = lists.isNothing() ? drawer.createSkillList(sex) : lists;
    // The details are drawn from skillList, so that has to be settled first. Whoever passes new
    // lists should leave the details empty, or the two will not match.
    skillDtList = details.isNothing() ? drawer.createSkillDtList(skillList) : details;
    show();
}

// The skill rows can only show the skills of a General, so one is put together from the template
// and the current lists. The template is parsed anew each time, and setting the lists changes
// nothing but this copy.
rt::Ref<General> SkillChangeView::displayGeneral() const
{
    const Value cfg = rt::json::parse(templateCfg);
    cfg.set("skillLmtList", skillList);
    const auto general = rt::make<General>();
    general->resetGeneral(ConGenBase::CUST_CR_GEN_ID, rt::record({{"id", ConGenBase::CUST_CR_GEN_ID},
                                                                  {"cfg", cfg},
                                                                  {"skillList", skillList},
                                                                  {"skillDtList", skillDtList}}));
    return general;
}

void SkillChangeView::show()
{
    newSheet("createGen_skillTitle");
    sheet().centre(*sheet().add(rt::make<GenMainSkillBtnView>(sheet().width())));
    const auto general = displayGeneral();
    const double top = sheet().end;
    for (int i = 0; i < rules::kingSkillLists; ++i) {
        const auto row = sheet().add(rt::make<SkillCardList>(10 * i));
        row->setTouchEnble(false);
        row->refreshSkillList(general, i, false);
        row->setSelect(i == skillSelectIndex);
        sheet().centre(*row, Ui::verSpace0());
    }
    // Measured between the heading part and the buttons, for the film that drawLists() lays over
    // the rows.
    rows_ = {0, top, sheet().width(), sheet().end - top};

    // Passes the lists back and leaves the details empty, so only the details are drawn again.
    const auto light =
        addTextButton("btn_shuaxinliangskill", [this] { refresh(sexUse_, skillList, {}, skillSelectIndex); });
    const auto anew = addTextButton("btn_shuaxinskill", [this] { drawLists(); });
    sheet().put(*light, xInRow(sheet(), 0, 2, light->width()), Ui::standardGap2());
    // Both buttons share a line: the first is put below the rows, and the second takes over its y.
    anew->moveTo(xInRow(sheet(), 1, 2, anew->width()), light->y());

    std::vector<std::string> tips;
    for (int i = 0; i < 4; ++i)
        tips.push_back(say(rt::textOf("createGen_skilltip", i)));
    const auto bar = sheet().add(TipBar::borrow());
    bar->reset(TipBar::BARE, tips, {}, sheet().width());
    sheet().centre(*bar);
}

void SkillChangeView::drawLists()
{
    // Has to come before the film: it replaces the sheet, which would take an earlier film with
    // it, and measures rows_ again.
    refresh(sexUse_, {}, {}, skillSelectIndex);
    sheet().add(rt::make<Backdrop>("get_skill_refresh4", rows_));
}

} // namespace game
