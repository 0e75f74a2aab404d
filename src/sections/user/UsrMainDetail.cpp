#include "sections/user/UsrMainDetail.h"

#include "ane/core/AneApi.h"
#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/button/TagIconButton.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/player/PName.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "component/Taps.h"
#include "component/scrollArea/ScrollArea.h"
#include "component/text/KivCDText.h"
#include "component/text/KivProperText.h"
#include "core/Sections.h"
#include "loginAndPay/LoginPay.h"
#include "runtime/app/Device.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/user/mod/AccountWindows.h"
#include "sections/versionupdate/VersionUpdate.h"
#include "utils/events/TouchObjects.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using Line = ProfileLine;
constexpr auto NAME = UsrMainDetail::NAME;

// In pixels of the design.
constexpr double stripHeight = 190, nameLeft = 150, nameTop = 30, rowWidth = 450, rowHeight = 58, pageWidth = 670;
const rt::Key drawn{"drawn"};

void tell(const rt::Key& textKey, const rt::Value& fillings = {}) { FlyBox::addFlyMsg(say(textKey, fillings), NAME); }
bool isSet(const rt::Key& channelKey) { return Channel::sourceObj()[channelKey].truthy(); }
bool isChannel(std::string_view qudao) { return Channel::sourceObj()["qudao"] == qudao; }
bool isOn(std::string_view platform) { return ApplicationConfigure::PLANT_FORM == platform; }

bool hasPassword()
{
    const std::string& account = UserData::account();
    return !Account::isAccountAutoCreate(account) && !Account::isWxAccount(account) && isChannel("kiv");
}

void joinQQGroup()
{
    const auto setting = [](const std::string& key) {
        return Channel::sourceObj()["qq_" + key].orFalsy(ConBasicPubBase::instance().getBasicPubKeyVal(key));
    };
    const rt::Arguments keys =
        isOn("ios") ? rt::Arguments{setting("ios_uin"), setting("ios_key")} : rt::Arguments{setting("and_key")};
    if (!std::ranges::all_of(keys, &rt::Value::truthy) || !kivpubfun::tryCall("oepnQQGroup", keys).truthy())
        tell("usr_qqnotinstall");
}

// From the right edge leftwards.
struct IconButton
{
    const char *icon, *text;
    bool (*isShown)();
    void (*click)();
};
constexpr IconButton iconButtons[]{
    {"icon_qq", "usr_jionQQ",
     [] {
         return (isOn("ios") || isOn("android")) && Channel::source() != "kiv_self_show_and" && !isSet("hideQQ") &&
                Verifying::usrMainDetailShowOther();
     },
     &joinQQGroup},
    {"update_check", "usr_checkUpdate", [] { return Verifying::usrMainDetailShowOther() && !isSet("hideUpdateBtn"); },
     &VersionUpdate::cheakSer},
    {"icon_pushmsg", "pushMsgTip", &Verifying::usrMainDetailShowOther,
     [] { Sections::show("PushMsgWin", NAME, rt::record()); }},
    {"icon_mainbtn_gengduo", "GameSetting", [] { return true; },
     [] { Sections::show("GameSetting", NAME, rt::record()); }},
    {"icon_mainbtn_gengduo", "userCenter", [] { return isSet("gameCenter"); }, &AneApi::enterUserCenter},
};

constexpr std::pair<std::string_view, const char*> rowButtons[]{{Line::BIND, QmButtonStyle::iconBtn_Bind},
                                                                {Line::COPY, QmButtonStyle::iconBtn_Copy},
                                                                {Line::SWITCH, QmButtonStyle::iconBtn_Switch},
                                                                {Line::TRUCE, QmButtonStyle::iconBtnAtv}};

double columnTop() { return Ui::topH1() + Ui::px(stripHeight); }
rt::Rect pageOf(double height)
{
    const double width = std::min(Ui::px(pageWidth), Ui::stageW() - 2 * Ui::leftGap4());
    return {(Ui::stageW() - width) / 2, Ui::verSpace2(), width, height};
}

} // namespace

UsrMainDetail::UsrMainDetail() : ModWinBase(NAME) {}
UsrMainDetail::~UsrMainDetail() = default;

// --- Life

void UsrMainDetail::initUiFun()
{
    ModWinBase::initUiFun();
    setBottom();
    setBottomAlpha(0); // it only keeps touches from the map
    bottomSprite()->addChild(keep(Scenery::surroundings(Scenery::court)));
    usrInfo_ = UsrInfoList::instance().getUsrInfo(NAME, UserData::uid());
    facts_ = {};

    column_ = keep(rt::make<rt::Sprite>());
    scroll_ = keep(ScrollArea::borrow());
    scroll_->setStyle(Ui::stageW(), BotBarType::getBottomY(getBottomBarValue()) - columnTop(), column_);
    scroll_->setNoOutside(true);
    scroll_->setY(columnTop());
    strip_ = keep(rt::make<rt::Sprite>());
    strip_->setY(Ui::topH1());
    bottomSprite()->addChild(scroll_);
    bottomSprite()->addChild(strip_);
}

void UsrMainDetail::initEvtFun()
{
    ModWinBase::initEvtFun();
    const std::string uid = UserData::uid();
    const Work refresh = rt::handler(this, &UsrMainDetail::refreshUi);
    const UsrInfoList::Callback usrDtChanged = rt::handler(this, [this, refresh] { refreshSoon(refresh); });
    UsrInfoList::instance().registUsrInfoChanged(uid, usrDtChanged);
    atEnd([uid, usrDtChanged] { UsrInfoList::instance().deleteUsrInfoChanged(uid, usrDtChanged); });
    watchUserData(rt::handler(this, [this, refresh](const DataChange& change) {
        if (change.rootKey == RootKey::DATA_INDEX11) refreshSoon(refresh); // a truce
    }));
}

// The guilds are asked for each time: he may have joined or left one since he was here last. So is his public record,
// but only where it counts his generals wrongly: its answer draws all anew, and a tap that has begun would be lost.
void UsrMainDetail::showFun()
{
    ModWinBase::showFun();
    const rules::Standing player = MissCondition::standing();
    if (usrInfo_->genNum() != player.pve.generalsOf(player.uid).size())
        UsrInfoList::instance().pushNewUidToWaitingVec(player.uid);
    scroll_->setItemY(0);
    refreshUi();
    GGangList::instance().checkList(rt::handler(this, [this] {
        facts_.areGuildsKnown = true;
        if (showing()) refreshUi();
    }));
}

void UsrMainDetail::disposeUiFun()
{
    UsrInfoList::instance().disposeUsrInfo(NAME, std::exchange(usrInfo_, nullptr));
    strip_ = column_ = nullptr;
    scroll_ = nullptr;
    ModWinBase::disposeUiFun();
}

void UsrMainDetail::refreshUi()
{
    if (!uiExist()) return;
    const auto alias = accountAlias(); // until he binds a telephone
    facts_.account = alias.value_or(UserData::account());
    mayBind_ = alias || !isChannel("tavin");
    facts_.genNum = usrInfo_ ? usrInfo_->genNum() : MissConditionFun::instance().ownGenNum();
    giveBackAll(drawn);
    strip_->removeAll();
    column_->removeAll();
    drawStrip();
    drawColumn();
}

// --- The title strip

void UsrMainDetail::drawStrip()
{
    strip_->addChild(makeImage("usr_titleStrip", NAME, {0, 0, Ui::stageW(), Ui::px(stripHeight)}));
    const auto name = keep(PName::borrow(), drawn);
    name->resetPlayerName(UserData::uid(), PName::STYLE_GANG_LIST_BAR_NAME);
    name->moveTo(Ui::px(nameLeft), Ui::px(nameTop));
    strip_->addChild(name);

    const double middle = name->y() + name->height() / 2;
    addLink("≰", "changeNickNameFun", "ModifyNickNameWin", {name->x() + name->textWidth() + Ui::leftGap4(), middle},
            false);
    if (hasPassword())
        addLink(say("usr_password") + "≰", "_modifyPassword", ModifyPasswordWin::NAME,
                {Ui::stageW() - Ui::leftGap2(), middle}, true);
    addIconButtons();
}

void UsrMainDetail::addLink(const std::string& text, const rt::Key& touchKey, const rt::Key& screen,
                            const rt::Point& place, bool endsThere)
{
    const auto link = makeText(QmTFStyle::Login_TfBtn_TF, text);
    link->moveTo(place.x - (endsThere ? link->width() : 0), place.y - link->height() / 2);
    strip_->addChild(link);
    const double slack = Ui::leftGap3(); // a finger is wider than a sign
    onTap(*link, NAME, touchKey,
          {link->x() - slack, link->y() - slack, link->width() + 2 * slack, link->height() + 2 * slack},
          [screen] { Sections::show(screen, NAME); });
}

void UsrMainDetail::addIconButtons()
{
    double right = Ui::stageW() - Ui::leftGap2();
    for (const auto& [icon, text, isShown, click] : iconButtons) {
        if (!isShown()) continue;
        const auto button =
            keep(TagIconButton::borrow(icon, say(text), QmButtonStyle::mainMsg_TF, rt::textOf(NAME, "_", text)), drawn);
        button->setClick(rt::handler(click));
        button->moveTo(right - button->width(), Ui::px(stripHeight) - Ui::verSpace1() - button->height());
        strip_->addChild(button);
        right = button->x() - Ui::leftGap3();
    }
}

// --- The column

void UsrMainDetail::drawColumn()
{
    AutoTypeSet rows(column_, {0, Ui::verSpace2() + Ui::verSpace4(), Ui::stageW(), 0}, AutoTypeSet::MIDDLE);
    for (const Line& line : profileLines(facts_))
        addLine(rows, line);

    const rt::Rect page = pageOf(rows.botY + Ui::verSpace2());
    const double seal = Ui::px(78);
    column_->insertChild(makeImage("usr_register", NAME, page), 0);
    column_->insertChild(makeImage("usr_seal", NAME, {page.x + Ui::leftGap2(), page.y + Ui::leftGap2(), seal, seal}),
                         1);
    rows.botY = page.bottom() + Ui::verSpace2();
    addFootnotes(rows);
    scroll_->resetItemHeight(rows.botY + Ui::verSpace5(), scroll_->itemY());
}

void UsrMainDetail::addLine(AutoTypeSet& rows, const Line& line)
{
    const double width = Ui::px(rowWidth), height = Ui::px(line.kind == Line::DIVIDER ? 24 : rowHeight);
    const double above = line.kind == Line::HEADING ? Ui::verSpace1() : 0;
    const auto band = rt::make<rt::Sprite>();
    rows.add(band, width, above + height);
    const rt::Rect box{0, above, width, height};
    if (line.kind != Line::ROW) {
        const auto split = keep(
            SplitComponent::borrow(line.kind == Line::HEADING ? SplitStyle::TITLE2_STYLE : SplitStyle::LINE_H3), drawn);
        split->setText(line.name);
        centreIn(*split, box);
        return band->addChild(split);
    }

    const auto row = keep(KivProperText::borrow(line.name, line.value, QmTFStyle::EmailContent_TF), drawn);
    const double needed = makeText(QmTFStyle::EmailContent_TF, line.name + "　" + line.value)->width();
    if (needed > width) row->setHeight(Ui::fontSize1() * width / needed); // a long address
    row->setWidth(width);
    row->setY((height - row->height()) / 2);
    band->addChild(makeImage("usr_rule", NAME, {0, height - 2, width, 2}));
    band->addChild(row);
    if (line.countdown) {
        const auto left = keep(KivCDText::borrow(), drawn);
        left->init(QmTFStyle::EmailContent_TF, line.countdown, false, rt::handler(this, &UsrMainDetail::refreshUi));
        left->moveTo(width - left->width(), row->y());
        band->addChild(left);
    }
    if (line.control == Line::GENERALS)
        onTap(*row, NAME, Line::GENERALS, box,
              [] { tell("usr_genLimitTip", rt::record({{"lmtNum", mostGenerals()}})); });
    if (const auto control = controlOf(line)) {
        centreIn(*control, {width + Ui::leftGap3(), 0, control->width(), height});
        band->addChild(control);
    }
}

rt::Ref<rt::Node2D> UsrMainDetail::controlOf(const Line& line)
{
    if (line.helpId) {
        const auto help = keep(TipHelpBtn::borrow(), drawn);
        help->resetHelpTipBtn(line.helpId);
        return help;
    }
    const auto* found = std::ranges::find_if(rowButtons, [&](const auto& one) { return one.first == line.control; });
    if (found == std::end(rowButtons)) return {};
    if (line.control == Line::BIND && !(mayBind_ && !isSet("hideBind") && Account::isShowBind())) return {};
    const std::string label(line.control);
    const auto button = keep(QmButton::borrow(found->second, NAME + label), drawn);
    button->setLabel(label);
    button->setMouseEvtFun(rt::handler(this, [this, label] { btnClick(label); }));
    return button;
}

// Beneath the register.
void UsrMainDetail::addFootnotes(AutoTypeSet& rows)
{
    const auto add = [&](const rt::Key& style, const std::string& words) {
        const auto text = makeText(style, words);
        text->setMultiLine(true);
        text->setWidth(pageOf(0).width - 2 * Ui::leftGap2());
        rows.add(text);
    };
    if (Verifying::usrMainDetailShowOther() && isChannel("kiv")) add(QmTFStyle::Tip_TF, say("usr_gzGongZhonghao"));
    if (ConBasicPubBase::instance().isSysINFOSpUid())
        for (const std::string& line : diagnosticLines())
            add(QmTFStyle::FinishTask_TF, line);
}

void UsrMainDetail::btnClick(const std::string& label)
{
    if (label == Line::SWITCH) return LoginPay::AneLogout();
    if (label == Line::TRUCE)
        return MsgBox::ask(NAME, {.text = say("usr_endTruce"), .confirm = {rt::handler(&DoPvpAction::clearFightMZTs)}});
    if (label == Line::BIND) {
        Sections::show(BindEmailWin::NAME, NAME,
                       BindEmailWin::createParam(rt::function(this, &UsrMainDetail::refreshUi)));
        return;
    }
    tell("usr_copySuccess");
    rt::Device::instance().copy(UserData::uid());
}

} // namespace game
