// What the names of accounts tell, names for players who give none, and the picture by which a player remembers his.
#include "basic/account/Account.h"
#include "basic/account/AccountRequest.h"
#include "basic/usrdtsystem/rules/Standing.h"
#include "camera/SystemCameraRoll.h"
#include "runtime/app/App.h"
#include "runtime/app/Device.h"
#include "runtime/display/CanvasText.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "runtime/value/UtcDate.h"
#include "utils/resource/Resources.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

constexpr std::string_view autoEnd = "@kiv.sys", channelEnd = ".kiv", wxEnd = "@wx.kiv";

bool hasEnd(std::string_view account, std::string_view end, int longerThan)
{
    return account.ends_with(end) && rt::unitCount(account) > longerThan;
}

std::string randomSigns(int count)
{
    constexpr std::string_view signs = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    std::string text;
    while (count-- > 0)
        text += signs[std::size_t(rt::secureIndex(int(signs.size())))];
    return text;
}

std::string lastAnswer(const rt::Key& field) { return rt::toText(Account::gcLoginAccount()[field].orElse("")); }

constexpr double cardX = 290, cardY = 1065, cardTextSize = 28;

void writeOn(rt::Bitmap& card, const std::string& text)
{
    rt::CanvasText field;
    field.setSize(cardTextSize);
    field.setColor(0xFFFFFF);
    field.setMultiLine(true);
    field.setAutoSize("left");
    field.setWidth(card.width());
    field.setText(text);
    field.draw(card, 1, cardX, cardY);
}

} // namespace

bool Account::isAccountAutoCreate(std::string_view account) { return hasEnd(account, autoEnd, 8); }
bool Account::isKivAccount(std::string_view account) { return hasEnd(account, channelEnd, 6); }
bool Account::isWxAccount(std::string_view account) { return hasEnd(account, wxEnd, 7); }

bool Account::isMobile(std::string_view account) { return rules::isPhoneNumber(account); }

Account::Credentials Account::CreateAutoAccount()
{
    const std::string time = rt::toHex(std::uint64_t(rt::App::instance().utcMs()));
    return {time + randomSigns(3) + std::string(autoEnd), randomSigns(8)};
}

bool Account::isMobileAccount() { return isMobile(lastAnswer("masterAccount")); }
bool Account::isWxBind() { return !lastAnswer("masterAccount").empty(); }
std::string Account::createSource() { return lastAnswer("createSource"); }

bool Account::isShowBind()
{
    return rules::phoneTypeOf(UserData::account(), lastAnswer("masterAccount"), lastAnswer("slaveAccount")) ==
           rules::PhoneType::NONE;
}

void Account::saveUserInfo(const std::string& uid, const std::string& account)
{
    const rt::UtcDate today{rt::App::instance().utcMs()};
    const std::string mail = account.empty() ? "" : "\n注册邮箱：" + account;
    const std::string text =
        rt::textOf("创建时间：", today.year(), "年", today.month() + 1, "月", today.day(), "日\n 玩家UID：", uid, mail);
    const auto file = Resources::readData(NAME, "singleFiles/account.png", DataType::binary).as<rt::ByteBuffer>();
    if (!file) return;
    rt::decode(file->view(), rt::handler(&AccountRequest::instance(), [text](const rt::Ref<rt::Bitmap>& card) {
                   if (!card) return;
                   writeOn(*card, text);
                   SystemCameraRoll::getInstance().addBitmapData(card);
               }));
}

} // namespace game
