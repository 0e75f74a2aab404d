#include "sections/generalKuangHuaMoHua/GeneralMoHuaKuangHuaView.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/IconBase.h"
#include "basic/component/prop/PropIcon.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/component/window/Title.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "component/text/KivCDText.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/MsgPm.h"
#include "utils/sound/SoundManager.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Ui = UiBaseConfig;
using Manager = KuangHuaMoHuaManager;

constexpr auto berserkHost = "g1381", drawn = "drawn";
constexpr std::pair<const char*, const char*> gains[] = {
    {"cmd", "genDetain_tongshuai"}, {"agi", "genDetain_mingjie"}, {"iq", "genDetain_zhili"}, {"frc", "genDetain_wuli"}};

rt::Ref<GenIcon> addIcon(Sheet& sheet, const rt::Ref<General>& general, const rt::Rect& around)
{
    const auto icon = sheet.add(GenIcon::borrow());
    icon->resetGenIcon(general, IconBase::SIZE_TYPE1);
    if (general) icon->setName();
    icon->unsetLv();
    icon->unsetGrade();
    centreIn(*icon, around);
    return icon;
}

rt::Rect squareAt(double x, double y, double side) { return {x - side / 2, y - side / 2, side, side}; }

void ask(const char* textKey, const rt::Handler<void()>& confirm, const std::string& cancelText = "")
{
    MsgBoxV1::ask(GeneralMoHuaKuangHuaView::NAME,
                  {.text = say(textKey), .confirm = {confirm}, .cancel = {.btnName = cancelText}});
}

void tell(const char* textKey) { MsgBoxV1::showMsg(GeneralMoHuaKuangHuaView::NAME, say(textKey)); }

} // namespace

// --- Life

void GeneralMoHuaKuangHuaView::disposeUiFun()
{
    state_ = FIRST_CHOOSE;
    tickedGid_ = {};
    generals_ = {};
    item_ = {};
    ResumingAtvWin::disposeUiFun();
}

void GeneralMoHuaKuangHuaView::initEvtFun()
{
    ResumingAtvWin::initEvtFun();
    const auto update = rt::handler(this, &GeneralMoHuaKuangHuaView::onAnswer);
    Manager::instance().registFun(update);
    atEnd([update] { Manager::instance().unrigistFun(update); });
}

void GeneralMoHuaKuangHuaView::runCurModFun()
{
    ResumingAtvWin::runCurModFun();
    Manager::instance().onInitGenId(kind());
    redraw();
}

Value GeneralMoHuaKuangHuaView::getAtvConfig() const { return ConAtvPubBase::instance().getAtvConfig(typeName()); }
Value GeneralMoHuaKuangHuaView::getAtvImgConfig() const
{
    return ConAtvImgCoordBase::instance().getAtvImgConfig(typeName());
}
Key GeneralMoHuaKuangHuaView::typeName() const
{
    return textOrEmpty(ConAtvPubBase::instance().getAtvConfig("kuanghuamohua")[sectionSwitch()["genId"]]);
}
int GeneralMoHuaKuangHuaView::kind() const
{
    return sectionSwitch()["genId"] == berserkHost ? Manager::TKUANGHUA : Manager::TMOHUA;
}

Value GeneralMoHuaKuangHuaView::stored(const char* field) const
{
    return mainBlock()["khmoData"][rules::transformationPrefix(kind()) + field];
}

// --- The three views

void GeneralMoHuaKuangHuaView::onAnswer(const Key& answer)
{
    if (answer.text() == Manager::KhmhComplete) state_ = FIRST_CHOOSE;
    if (answer.text() == Manager::khmhHechengIng) SoundManager::instance().PlaySound("sou_kmBegin");
    if (answer.text() == Manager::InitGenIds && state_ == COMPLETE && !stored("GenKey").truthy()) state_ = FIRST_CHOOSE;
    const bool isOffer = answer.text() == Manager::InitGenIds || answer.text() == Manager::RefreshGenIds;
    if (answer.text() == Manager::RefreshGenIds) tickedGid_ = {}; // the first of the new ones
    if (!isOffer || state_ == FIRST_CHOOSE) redraw();
}

void GeneralMoHuaKuangHuaView::redraw()
{
    if (stored("GenKey").truthy()) state_ = COMPLETE;
    curShiQi_ = Manager::instance().getCurShiQi();
    giveBackAll(drawn);
    unsetDownBtnVec();
    const auto sheet = keep(rt::make<Sheet>(modStageW()), drawn);
    sheet->end = stY() + Ui::standardGap2();
    bottomSprite()->addChild(sheet);
    state_ == FIRST_CHOOSE ? drawOffer(*sheet) : state_ == HECHENG ? drawMerge(*sheet) : drawRunning(*sheet);
}

void GeneralMoHuaKuangHuaView::drawTitle(Sheet& sheet, int level) const
{
    const auto title = sheet.add(Title::borrow());
    title->resetTitle(Title::RIBBON, say(rt::textOf("khmhC_", rules::transformationPrefix(kind()), "Title",
                                                    level <= rules::transformationLevels ? level : 1)));
    sheet.centre(*title);
}

void GeneralMoHuaKuangHuaView::drawOffer(Sheet& sheet)
{
    drawTitle(sheet, curShiQi_);
    setButtons("khmhC_kuanghuaBtnShuaxin", "kmInitshuaxin", actionText(), "khInitAction");
    const Value list = stored("GenIdList"),
                offered = list.size() >= rules::offeredGenerals ? list.slice(0, rules::offeredGenerals) : rt::array();
    if (!tickedGid_ || offered.indexOf(tickedGid_) < 0) tickedGid_ = keyOf(offered[0].orFalsy({}));

    const rt::Rect board{stX(), sheet.end + Ui::standardGap2(), canvasWidth(),
                         btnTopY() - sheet.end - 2 * Ui::standardGap2()};
    sheet.back("km_board", board);
    const double third = board.width / rules::offeredGenerals;
    for (int i = 0; i < rules::offeredGenerals; ++i) {
        const Key id = keyOf(offered[i].orFalsy({}));
        const auto icon =
            addIcon(sheet, id ? General::ofId(id) : nullptr, {board.x + i * third, board.y, third, 0.8 * board.height});
        if (!id) continue;
        if (id == tickedGid_) icon->setTick();
        onTap(*icon, NAME, rt::textOf("offer", i), [this, id] {
            tickedGid_ = id;
            redraw();
        });
    }
    centreIn(*sheet.label(say("khmhC_chooseTip"), 0, 0),
             {board.x, board.y + 0.66 * board.height, board.width, 0.25 * board.height});
}

void GeneralMoHuaKuangHuaView::drawMerge(Sheet& sheet)
{
    drawTitle(sheet, curShiQi_);
    setButtons("khmhC_kuanghuaBtnShuoMing", "kmSecondShuoming", actionText(), "khDoAction");
    const rt::Rect board{stX(), sheet.end + Ui::verSpace1(), canvasWidth(),
                         btnTopY() - sheet.end - 2 * Ui::verSpace1()};
    sheet.back("km_board", board);
    const auto cost = sheet.cost({});
    cost->setWidth(board.width - 2 * Ui::leftGap1());
    cost->resetItemsById(Manager::instance().getKmHeChengCost(kind(), curShiQi_ - 1), false, true);
    cost->moveTo(board.x + Ui::leftGap1(), board.bottom() - cost->height() - Ui::standardGap2());
    drawSlots(sheet, {board.x, board.y, board.width, cost->y() - board.y});
}

// The material and the item flow into the main general.
void GeneralMoHuaKuangHuaView::drawSlots(Sheet& sheet, const rt::Rect& room)
{
    const double middle = sheet.middle(), upper = room.y + 0.33 * room.height, lower = room.y + 0.76 * room.height;
    const double apart = 0.33 * room.width, side = Ui::getIconWidth(IconBase::SIZE_TYPE1);
    sheet.add(rt::make<Backdrop>("km_longwen", squareAt(middle, upper, 1.9 * side)));
    for (const double sign : {-1.0, 1.0}) {
        const auto arrow = sheet.image("km_jiantou");
        arrow->setScaleX(-sign);
        arrow->moveCornerTo(middle + sign * 0.85 * apart - Ui::px(45), upper - Ui::px(10));
    }

    for (const Slot slot : {GEN_MASTER, GEN_HE}) {
        const auto& [key, id] = generals_[slot];
        const auto own = key ? UGenList::instance().getMyGeneral(NAME, key) : nullptr;
        const auto icon =
            addIcon(sheet, own || !id ? own : General::ofId(id),
                    slot == GEN_MASTER ? squareAt(middle, upper, side) : squareAt(middle - apart, lower, side));
        if (!id) icon->setEditSign();
        onTap(*icon, NAME, slot == GEN_MASTER ? "gen_master" : "gen_he", [this, slot] {
            offerPicker(slot == GEN_MASTER ? "khmhC_zhuwujaingxuanze" : "khmhC_fuwujaingxuanze",
                        rt::handler(this, [this, slot] { pickGeneral(slot); }));
        });
    }

    auto prop = item_.key ? UPropList::instance().getProp(NAME, item_.key) : nullptr;
    if (item_.id && !prop) (prop = rt::make<Prop>())->resetProp(item_.id);
    const auto icon = sheet.add(PropIcon::borrow());
    icon->resetPropIcon(prop, IconBase::SIZE_TYPE1);
    if (!prop) icon->setPlusSign();
    centreIn(*icon, squareAt(middle + apart, lower, side));
    onTap(*icon, NAME, "item", [this] {
        offerPicker(rt::textOf("khmhC_Lv", curShiQi_, "wuqi"), rt::handler(this, &GeneralMoHuaKuangHuaView::pickItem));
    });
}

void GeneralMoHuaKuangHuaView::drawRunning(Sheet& sheet)
{
    const auto general = UGenList::instance().getMyGeneral(NAME, keyOf(stored("GenKey"))); // he may have moved
    const auto now = game::now(), left = std::max<std::int64_t>(rt::toInt64(stored("GenEndTs").orFalsy(now)) - now, 0);
    if (general) {
        runningGid_ = general->id();
        drawTitle(sheet, general->mhTimes() + 1);
        setButtons(left ? "khmhC_kuanghuaBtnShuoMing" : "khmhC_kuanghuaBtnShuaxin",
                   left ? "kmThreeShuoming" : "kmShuaxin", "khmhC_kuanghuaBtnWanCheng", "khDoComplete");
    }
    const rt::Rect board{stX(), sheet.end + Ui::standardGap2(), canvasWidth(),
                         btnTopY() - sheet.end - 2 * Ui::standardGap2()};
    const rt::Rect flames = squareAt(board.x + 0.3 * board.width, board.y + 0.43 * board.height,
                                     std::min(0.56 * board.width, 0.8 * board.height));
    sheet.back("km_board", board);
    sheet.add(rt::make<Backdrop>(kind() == Manager::TKUANGHUA ? "km_kuanghuazhong" : "km_mohuazhong", flames));
    if (!general) return;

    addIcon(sheet, general, flames);
    for (double y = board.y + 0.17 * board.height; const auto& [attribute, textKey] : gains) {
        const int gain = rt::toInt(stored("Status")[attribute]);
        sheet.label(rt::textOf(say(textKey), " + <#ffe400>", left == 0 && gain > 0 ? rt::textOf(gain) : "???", "</#>"),
                    board.x + 0.63 * board.width, y, 0, QmTFStyle::Title_TF1);
        y += 0.14 * board.height;
    }
    const auto countdown = sheet.add(CDTimeTF::borrow());
    countdown->resetCDTime(CDTimeTF::TYPE_YELLOW_TF0, "d天h小时m分s秒", double(left),
                           rt::handler(this, &GeneralMoHuaKuangHuaView::redraw));
    centreIn(*countdown, {board.x, board.y + 0.8 * board.height, board.width, 0.17 * board.height});
}

void GeneralMoHuaKuangHuaView::setButtons(const char* firstText, const char* firstTag, const char* secondText,
                                          const char* secondTag)
{
    const auto button = [](int color, const char* textKey, const char* tag) {
        return QmBtnPm::getSglBtn(color, say(textKey), tag, rt::textOf(NAME, "_", tag));
    };
    setDownBtnVec(QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, firstText, firstTag),
                                      button(QmBtnPm::COLOR_RED, secondText, secondTag)),
                  rt::handler(this, &GeneralMoHuaKuangHuaView::onButton));
}

const char* GeneralMoHuaKuangHuaView::actionText() const
{
    return kind() == Manager::TKUANGHUA ? "khmhC_kuanghuaBtnKuangHua" : "khmhC_kuanghuaBtnMoHua";
}

// --- Their buttons

void GeneralMoHuaKuangHuaView::onButton(ButtonBase& button)
{
    const Value tag = button.label();
    const auto sending = [this](void (Manager::*request)(int) const) {
        return rt::handler(this, [request, kmType = kind()] { (Manager::instance().*request)(kmType); });
    };
    if (tag == "kmInitshuaxin") return ask("khmhC_kmShuaxinCostYB", sending(&Manager::onKMGenIdRefresh));
    if (tag == "kmShuaxin") return ask("khmhC_kmShuaxinStatusCostYB", sending(&Manager::onKMStatusRefresh));
    if (tag == "khDoComplete")
        return ask("khmhC_ConfirmCompleted", sending(&Manager::onKMComplete), say("khmhC_reshuxing"));
    if (tag == "kmSecondShuoming") return describe(selectGid_);
    if (tag == "kmThreeShuoming") return describe(runningGid_);
    if (tag == "khDoAction") return begin();
    if (!tickedGid_) return tell("khmhC_noSelectGid");
    selectGid_ = tickedGid_;
    state_ = HECHENG;
    redraw();
}

void GeneralMoHuaKuangHuaView::begin() const
{
    const Key main = generals_[GEN_MASTER].key, material = generals_[GEN_HE].key;
    if (!main) return tell("khmhC_noSelectZhuGid");
    if (!material) return tell("khmhC_noSelectHeGid");
    if (!item_.key) return tell("khmhC_noSelectHeEquip");
    if (main == material) return tell("khmhC_selectHeEqualseletZhu");
    Manager::instance().onBeginKMGenId(main, material, item_.key, kind());
}

void GeneralMoHuaKuangHuaView::describe(const Key& genId) const
{
    MsgBoxV1::ask(NAME, {.text = say(rt::textOf("kuangmostate_", genId)), .speaker = MsgPm::getGen(genId)});
}

} // namespace game
