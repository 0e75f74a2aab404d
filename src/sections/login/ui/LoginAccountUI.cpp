#include "sections/login/ui/LoginAccountUI.h"

#include "basic/account/AccountSteps.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "component/CoverStage.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "runtime/app/Input.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"
#include "sections/login/LoginRequests.h"
#include "sections/login/ui/ServersUI.h"
#include "sections/message/FlyBox.h"
#include "utils/Cookie.h"
#include "utils/events/TouchObjects.h"
#include "utils/text/InputText.h"

namespace game {

const rt::Key LoginAccountUI::NAME{"LoginAccountUI"};

namespace {

using Ui = UiBaseConfig;
using Dialog = LoginAccountUI;

// The keys of its texts. A page has the fields for which it has a hint.
struct Page
{
    Dialog::Type type;
    const char *title, *button;
    const char *account = nullptr, *password = nullptr, *newPassword = nullptr, *confirm = nullptr;
    bool hasCode = false; // the account is a telephone number, and the last field takes the code that is sent there
};
constexpr Page pages[]{
    {.type = Dialog::TYPE_ACCOUNT_REGISTER,
     .title = "login_emailReg",
     .button = "login_regAndLogin",
     .account = "login_inputValidEmail",
     .password = "login_inputLoginPassword",
     .confirm = "login_inputLoginPasswordAgain"},
    {.type = Dialog::TYPE_MOBILE_REGISTER,
     .title = "login_mobileReg",
     .button = "login_regAndLogin",
     .account = "login_mobileNum",
     .password = "login_inputLoginPassword",
     .confirm = "login_inputMsgAuthCode",
     .hasCode = true},
    {.type = Dialog::TYPE_ACCOUNT_LOGIN,
     .title = "login_myAccount",
     .button = "login_loginBtn",
     .account = "login_account11",
     .password = "login_password"},
    {.type = Dialog::TYPE_MOBILE_RESET,
     .title = "login_resetPassword",
     .button = "login_restBtn",
     .account = "login_inputMobileNum",
     .password = "login_inputNewPassword",
     .confirm = "login_inputAuthCode",
     .hasCode = true},
    {.type = Dialog::TYPE_MODIFY_PASSWORD,
     .title = "login_modifypsw",
     .button = "login_modifypsw",
     .password = "login_inputOldPassword",
     .newPassword = "login_inputNewPassword",
     .confirm = "login_inputConfirmNewPassword"},
};

// The bottom row.
struct Mode
{
    Dialog::Type type;
    const char *key, *caption, *bindCaption;
};
constexpr Mode modes[]{{Dialog::TYPE_ACCOUNT_REGISTER, "email", "login_emailReg", "login_bindEmail"},
                       {Dialog::TYPE_MOBILE_REGISTER, "mobile", "login_mobileReg", "login_bindMobile"},
                       {Dialog::TYPE_ACCOUNT_LOGIN, "login", "login_accountLogin", nullptr}};

constexpr const char* fieldKeys[]{"account", "password", "newPassword", "confirm"};
constexpr double fieldHeight = 72, besideField = 140, accountsHeight = 200; // in pixels of the design
constexpr std::uint32_t faintInk = 0x9A8468;
const rt::Key recordPassword{"recordPassword"};

double sheetWidth() { return std::min<double>(Ui::stageW(), Ui::px(860)); }
rt::Ref<QmTextfield> inkText(std::string_view text) { return makeText(QmTFStyle::Atv_Mainbody, text, 1); }

// Nobody could type the names that were made for him.
bool isTyped(std::string_view account)
{
    return !account.empty() && !Account::isAccountAutoCreate(account) && !Account::isKivAccount(account);
}

} // namespace

void LoginAccountUI::show(const rt::Key& modName, Type type, rt::Sprite& parent, const Account::Handler& loginHandler,
                          const rt::Handler<void()>& closeHandler)
{
    if (!modName || !loginHandler) return;
    modName_ = modName;
    loginHandler_ = loginHandler;
    closeHandler_ = closeHandler;
    isBindUI_ = type == TYPE_ACCOUNT_BIND;
    if (!root_) build();
    openPage(isBindUI_ ? TYPE_MOBILE_REGISTER : type);
    parent.addChild(root_);
}

bool LoginAccountUI::close()
{
    if (!isShown()) return false;
    hide();
    rt::Handler<void()>{closeHandler_}();
    return true;
}

void LoginAccountUI::hide(bool dispose)
{
    if (!root_) return;
    stopTyping();
    root_->removeFromParent();
    if (!dispose) return;
    Notice::removeEventListener(NAME, InputText::INPUT_COMPLETE, rt::handler(this, &Dialog::onEnter));
    Notice::removeEventListener(NAME, InputText::INPUT_TABCOMPLETE, rt::handler(this, &Dialog::onTab));
    rt::Input::instance().removeEventListener(rt::Input::keyUp, rt::handler(this, &Dialog::onKeyUp));
    clearPage();
    root_ = sheet_ = nullptr;
    securityCode_ = nullptr;
    loginHandler_ = {};
    closeHandler_ = {};
}

void LoginAccountUI::refreshHeadIcon()
{
    if (serverCard_) serverCard_->refresh();
}

bool LoginAccountUI::isEmail(std::string_view text)
{
    const auto isRun = [](std::string_view run) {
        return !run.empty() && std::ranges::all_of(run, [](unsigned char sign) {
            return (sign < 0x80 && std::isalnum(sign)) || sign == '_' || sign == '-';
        });
    };
    const auto at = text.find('@');
    if (at == text.npos || at < 2 || !isRun(text.substr(0, at))) return false;
    const auto labels = rt::split(text.substr(at + 1), ".");
    return labels.size() > 1 && std::ranges::all_of(labels, isRun);
}

// --- Look

void LoginAccountUI::build()
{
    const auto veil = rt::make<rt::Quad>(Ui::stageW(), Ui::stageH(), 0);
    veil->setAlpha(0.5);
    root_ = rt::make<rt::Sprite>();
    sheet_ = rt::make<rt::Sprite>();
    root_->addChild(veil);
    root_->addChild(sheet_);
    TouchObjects::add(veil.get(), NAME, "veil", stageRect(), rt::handler(this, &Dialog::onTouchVeil));

    securityCode_ = rt::make<SecurityCode>(rt::handler(this, &Dialog::tell));
    Notice::addEventListener(NAME, InputText::INPUT_COMPLETE, rt::handler(this, &Dialog::onEnter));
    Notice::addEventListener(NAME, InputText::INPUT_TABCOMPLETE, rt::handler(this, &Dialog::onTab));
    rt::Input::instance().addEventListener(rt::Input::keyUp, rt::handler(this, &Dialog::onKeyUp));
}

void LoginAccountUI::openPage(Type type)
{
    clearPage();
    type_ = type;
    const Page& page = *std::ranges::find(pages, type, &Page::type);
    const auto paper = page_.keep(QmImage::borrow("fk_card9_grid", NAME), {});
    sheet_->addChild(paper);
    const auto title = page_.keep(SplitComponent::borrow("loginTitleStyle"), {});
    title->setText(say(isBindUI_ ? "login_bindMobile" : page.title));
    addCentred(title, Ui::verSpace5());
    const auto stamp = makeImage("login_stamp", NAME, {0, 0, Ui::px(84), Ui::px(84)});
    putRightOf(*stamp, *title, Ui::leftGap2());
    sheet_->addChild(stamp);

    addField(ACCOUNT, page.account, false);
    if (isBindUI_) addField(CONFIRM, page.confirm, false);
    addField(PASSWORD, page.password, true);
    addField(NEW_PASSWORD, page.newPassword, true);
    if (!isBindUI_) addField(CONFIRM, page.confirm, !page.hasCode);
    if (page.hasCode) addCodeButton();

    const auto main = addButton(QmButtonStyle::BtnA_V2, "main", rt::handler(this, &Dialog::onMainButton));
    main->setText(say(isBindUI_ ? "login_bindMobile" : page.button));
    addCentred(main, Ui::verSpace4());
    if (type == TYPE_ACCOUNT_LOGIN) addLoginHelpers();
    if (type <= TYPE_ACCOUNT_LOGIN) addModeButtons();

    paper->setWidth(sheetWidth());
    paper->setHeight(y_ + Ui::verSpace5() + Ui::extBotH());
    TouchObjects::add(paper.get(), NAME, "sheet", boxOf(*paper));
    sheet_->moveTo((Ui::stageW() - sheetWidth()) / 2, Ui::stageH() - paper->height());
}

void LoginAccountUI::clearPage()
{
    stopTyping();
    closeAccounts();
    fields_ = {};
    remember_ = nullptr;
    serverCard_ = nullptr;
    page_.giveBackAll();
    sheet_->removeAll();
    y_ = 0;
}

void LoginAccountUI::addCentred(const rt::Ref<rt::Node2D>& part, double above)
{
    part->moveTo((sheetWidth() - part->width()) / 2, y_ + above);
    y_ = part->y() + part->height();
    sheet_->addChild(part);
}

rt::Ref<QmButton> LoginAccountUI::addButton(const rt::Key& style, std::string_view key,
                                            const ButtonBase::Handler& click)
{
    const auto button = page_.keep(QmButton::borrow(style, rt::textOf(NAME.text(), "_", key)), {});
    button->setMouseEvtFun(click);
    sheet_->addChild(button);
    return button;
}

void LoginAccountUI::addField(Field field, const char* hint, bool isPassword)
{
    if (!hint) return;
    TextBoxOptions options{.key = fieldKeys[field],
                           .hint = say(hint),
                           .hintColor = faintInk,
                           .isPassword = isPassword,
                           .back = "login_field"};
    const double width = sheetWidth() - 2 * Ui::px(besideField);
    if (field == ACCOUNT && (type_ == TYPE_MOBILE_REGISTER || type_ == TYPE_MOBILE_RESET)) {
        options.textOffset = Ui::px(84); // between "+86" and the button
        options.textWidth = width - Ui::px(84 + 180);
    } else if (field == ACCOUNT) {
        options.textWidth = width - Ui::px(90);
    }
    const auto box = fields_[field] = page_.keep(TextBox::borrow(), {});
    box->resetBox(NAME, QmTFStyle::Atv_Mainbody, width, Ui::px(fieldHeight), options);
    addCentred(box, Ui::verSpace3());
}

void LoginAccountUI::addCodeButton()
{
    const rt::Rect field = boxOf(*fields_[ACCOUNT]);
    const auto country = inkText("+86");
    centreIn(*country, {field.x, field.y, Ui::px(84), field.height});
    sheet_->addChild(country);

    const rt::Rect end{field.right() - Ui::px(176), field.y, Ui::px(176), field.height};
    const auto divider = rt::make<rt::Quad>(std::max(Ui::px(2), 1.0), end.height * 0.7, faintInk);
    divider->moveTo(end.x, end.y + end.height * 0.15);
    sheet_->addChild(divider);
    const auto button = addButton(QmButtonStyle::ValidationTF_Btn, "code",
                                  rt::handler(this, [this] { securityCode_->request(typed(ACCOUNT), isBindUI_); }));
    button->setText(say("login_sendAuthCode"));
    centreIn(*button, end);
}

void LoginAccountUI::addLoginHelpers()
{
    const rt::Rect account = boxOf(*fields_[ACCOUNT]);
    const rt::Rect end{account.right() - account.height, account.y, account.height, account.height};
    const auto arrow = makeImage("login_down_arrow", NAME, {0, 0, end.height * 0.35 * 31 / 18, end.height * 0.35});
    centreIn(*arrow, end);
    sheet_->addChild(arrow);
    onTap(*arrow, NAME, "accounts", end, [this] { toggleAccounts(); });
    fields_[ACCOUNT]->setAttachH(Ui::px(accountsHeight));

    const auto putBeside = [&](Field field, rt::Node2D& part, const char* word) {
        const rt::Rect box = boxOf(*fields_[field]);
        const double room = Ui::px(besideField - 28), side = 2 * Ui::fontSize1();
        centreIn(part, {box.right(), box.y - Ui::verSpace1(), room, side});
        const auto tip = inkText(say(word));
        shrinkTo(*tip, room - Ui::leftGap3());
        tip->moveTo(box.right() + (room - tip->width()) / 2, box.y - Ui::verSpace1() + side);
        sheet_->addChild(tip);
    };
    putBeside(
        ACCOUNT,
        *addButton(QmButtonStyle::iconBtnHelp, "help", rt::handler(this, [this] { openPage(TYPE_MOBILE_RESET); })),
        "login_getback");
    remember_ = page_.keep(KivCheckBox::borrow(), {});
    remember_->init(NAME, 2 * Ui::fontSize1(), 2 * Ui::fontSize1());
    remember_->setSelected(Cookie::basic()[recordPassword].orElse(true).truthy());
    sheet_->addChild(remember_);
    putBeside(PASSWORD, *remember_, "login_remember");

    serverCard_ = rt::make<ServerCard>(NAME, rt::handler(this, &Dialog::openServers));
    addCentred(serverCard_, Ui::verSpace4());
    serverCard_->setX(sheetWidth() / 2);
    if (const rt::Value user = Cookie::getLastLoginUser(); isTyped(user["account"].text())) recall(user);
}

void LoginAccountUI::addModeButtons()
{
    const auto offered = std::span(modes).first(isBindUI_ ? 2 : 3);
    const double margin = Ui::leftGap1(), share = (sheetWidth() - 2 * margin) / double(offered.size());
    rt::Rect room{margin, y_ + Ui::verSpace3(), share, Ui::px(50)};
    for (const Mode& mode : offered) {
        const auto button = addButton(QmButtonStyle::RegTF_Btn, mode.key, rt::handler(this, [this, type = mode.type] {
                                          isBindUI_ ? tell(say("login_kivBind")) : openPage(type);
                                      }));
        button->setText(say(isBindUI_ ? mode.bindCaption : mode.caption));
        button->setClickEnabled(mode.type != type_);
        button->setType(mode.type != type_);
        button->setTfType(mode.type != type_);
        centreIn(*button, room);
        room.x += share;
    }
    y_ = room.bottom();
}

void LoginAccountUI::recall(const rt::Value& user)
{
    fields_[ACCOUNT]->setText(user["account"].text());
    fields_[PASSWORD]->setText(user["password"].text());
}

// --- The request

void LoginAccountUI::onMainButton()
{
    stopTyping();
    if (!LoginRequests::instance().needServer()) return;
    if (remember_) Cookie::setBasePathVal(remember_->selected(), recordPassword);
    if (const char* text = mistake()) return tell(say(text));
    send();
}

std::string LoginAccountUI::typed(Field field) const
{
    return fields_[field] ? withoutBlanks(fields_[field]->text()) : "";
}

const char* LoginAccountUI::mistake() const
{
    if (type_ == TYPE_MODIFY_PASSWORD) return typed(NEW_PASSWORD) == typed(CONFIRM) ? nullptr : "loign_passwordNotSame";
    if (typed(ACCOUNT).empty() || typed(PASSWORD).empty()) return "login_inputAccountAndPasword";
    if (type_ == TYPE_MOBILE_REGISTER || type_ == TYPE_MOBILE_RESET) // an empty code would spend the one that was sent
        return typed(CONFIRM).empty() ? "login_inputAuthCode" : nullptr;
    if (type_ != TYPE_ACCOUNT_REGISTER) return nullptr;
    if (!isEmail(typed(ACCOUNT))) return "loign_emailInvalid";
    return typed(PASSWORD) == typed(CONFIRM) ? nullptr : "loign_passwordConfirmNotSame";
}

// With what is typed now, though it may have to wait.
void LoginAccountUI::send()
{
    const auto request = [this, type = type_, isBind = isBindUI_, done = loginHandler_, account = typed(ACCOUNT),
                          password = typed(PASSWORD), last = typed(CONFIRM),
                          remembers = remember_ ? remember_->selected()
                                                : Cookie::basic()[recordPassword].orElse(true).truthy()] {
        switch (type) {
        case TYPE_ACCOUNT_REGISTER:
            return Account::registerAccount(done, account, password, {.recordPassword = remembers});
        case TYPE_ACCOUNT_LOGIN:
            return Account::loginWithAccount(done, account, password, {.recordPassword = remembers});
        case TYPE_MOBILE_RESET:
            return Account::resetPassword(rt::handler(this, &Dialog::onReset), account, password, last);
        case TYPE_MODIFY_PASSWORD:
            return Account::modifyPassword(
                rt::handler(this, [done](bool ok, const std::string& text) { done(ok, text, "", ""); }), password,
                last);
        default:
            return Account::registerAccount(
                done, account, password,
                {.securityCode = last, .play = !isBind, .isBind = isBind, .recordPassword = remembers});
        }
    };
    LoginRequests::instance().submit(rt::handler(this, request));
}

void LoginAccountUI::onReset(int code, const std::string& text)
{
    tell(rt::plainText(text));
    if (code == 0) close();
}

void LoginAccountUI::tell(const std::string& text) const { FlyBox::addFlyMsg(text, modName_); }

// --- Remembered accounts, and servers

void LoginAccountUI::toggleAccounts() { accounts_ ? closeAccounts() : listAccounts(); }

void LoginAccountUI::listAccounts()
{
    closeAccounts();
    std::vector<std::string> names;
    for (const rt::Value& user : Cookie::users().items()) {
        const std::string name(user["account"].text());
        if (isTyped(name) && !std::ranges::count(names, name)) names.push_back(name);
    }
    if (names.empty()) return;
    const rt::Rect field = boxOf(*fields_[ACCOUNT]);
    accounts_ = ListBox::borrow();
    accounts_->callbackFun = rt::handler(this, &Dialog::pickAccount);
    accounts_->callbackCloseFun = rt::handler(this, &Dialog::deleteAccount);
    accounts_->closeListFun = rt::handler(this, &Dialog::closeAccounts);
    accounts_->moveTo(field.x, field.bottom());
    accounts_->reset(rt::array({names.begin(), names.end()}), field.width, Ui::px(accountsHeight));
    sheet_->addChild(accounts_.ref());
}

void LoginAccountUI::pickAccount(const std::string& account)
{
    const std::string name = account; // it belongs to the list
    stopTyping();
    closeAccounts();
    for (const rt::Value& user : Cookie::users().items()) {
        if (!(user["account"] == name)) continue;
        recall(user);
        if (const auto& server = Servers::curServer()) server->usersObjArr = rt::array();
        refreshHeadIcon();
        return LoginRequests::instance().probe(user, {.recordPassword = remember_->selected()});
    }
}

void LoginAccountUI::deleteAccount(const std::string& account)
{
    Cookie::deleteAccount(account);
    listAccounts();
}

void LoginAccountUI::openServers()
{
    stopTyping();
    LoginRequests::instance().probeIfOther(rt::record({{"account", typed(ACCOUNT)}, {"password", typed(PASSWORD)}}),
                                           {.recordPassword = remember_->selected(), .isCreate = false});
    ServersUI::instance().show(*root_->parent(), rt::handler(this, [this] {
        LoginRequests::instance().probeIfOther(Cookie::getLastLoginUser(), {.isCreate = false});
        refreshHeadIcon();
    }));
}

// --- Keys and touches

void LoginAccountUI::onTouchVeil(const rt::Key&, const rt::Key& type)
{
    const bool isTyping = std::ranges::any_of(fields_, [](const auto& field) { return field && field->inputState(); });
    if (type == TouchType::DOWN && !isTyping) close();
}

void LoginAccountUI::stopTyping() const
{
    for (const auto& field : fields_)
        if (field && field->inputState()) field->stopInput();
}

// To the field below; from the last one to none.
void LoginAccountUI::onTab()
{
    if (!isShown()) return;
    closeAccounts();
    double y = -1;
    for (const auto& field : fields_)
        if (field && field->inputState()) y = field->y();
    stopTyping();
    rt::Ref<TextBox> next;
    for (const auto& field : fields_)
        if (field && field->y() > y && (!next || field->y() < next->y())) next = field;
    if (next) next->startInput();
}

// An Enter within a field never reaches the stage; it comes as a notice.
void LoginAccountUI::onKeyUp(rt::Event& event)
{
    const int code = static_cast<rt::KeyEvent&>(event).code;
    if (code == rt::enterKey || code == rt::keypadEnterKey) onEnter();
}

// Only while he could tap the button as well: not behind a question, and not after he has closed the dialog.
void LoginAccountUI::onEnter()
{
    stopTyping();
    closeAccounts();
    if (TouchObjects::whereToTap(ButtonBase::NAME, NAME.text() + "_main_buttonBk")) onMainButton();
}

} // namespace game
