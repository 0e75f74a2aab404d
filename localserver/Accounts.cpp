#include "localserver/Accounts.h"

#include "basic/usrdtsystem/rules/Standing.h"
#include "localserver/JsonFile.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

#include <iostream>

namespace server {

using game::rules::isPhoneNumber;
using rt::Value;

namespace {

constexpr std::string_view nameTaken = "该账号已被注册", nameMissing = "请输入账号和密码",
                           wrongCode = "验证码错误，请重新发送", noSuchAccount = "该账号不存在",
                           noPhone = "手机号应是以1开头的十一位数字";
constexpr std::size_t longestName = 100;

bool isNumber(std::string_view name) { return name.find_first_not_of("0123456789") == name.npos; }
bool isBound(std::string_view name) { return isPhoneNumber(name) || (name.size() > 7 && name.ends_with("@wx.kiv")); }

} // namespace

Accounts::Accounts(rt::File file) : file_(std::move(file)) { load(); }

// An address is the same in capitals. Two that were told apart by them stay two.
Value Accounts::find(const std::string& name) const
{
    if (all_.has(name)) return all_[name];
    for (const auto& [known, account] : all_.entries())
        if (rt::lowerCase(known.text()) == rt::lowerCase(name)) return account;
    return {};
}

std::string Accounts::hashOf(const std::string& name) const { return rt::toText(find(name)["password"].orElse("")); }

Accounts::Reason Accounts::add(const std::string& name, std::string_view hash, std::string_view source,
                               std::string_view code)
{
    if (name.empty() || name.size() > longestName || hash.empty()) return nameMissing;
    if (!find(name).isUndefined()) return nameTaken;
    if (isNumber(name) || !code.empty()) { // meant for a telephone, and maybe mistyped
        if (!isPhoneNumber(name)) return noPhone;
        if (!useCode(name, code)) return wrongCode;
    }
    all_.set(name, rt::record({{"password", hash},
                               {"players", rt::array()},
                               {"lastUid", ""},
                               {"createSource", source.size() > longestName ? "" : source},
                               {"masterAccount", ""},
                               {"slaveAccount", ""}}));
    changed_ = true;
    return {};
}

Accounts::Reason Accounts::resetPassword(const std::string& name, std::string_view hash, std::string_view code)
{
    if (hash.empty()) return nameMissing;
    if (!useCode(name, code)) return wrongCode;
    if (!all_.has(name)) return noSuchAccount;
    setPassword(name, hash);
    return {};
}

Accounts::Reason Accounts::changePassword(const std::string& name, const Passwords& oldAndNew)
{
    if (oldAndNew.hash.empty()) return nameMissing;
    if (logIn(name, oldAndNew).isUndefined()) return wrongLogin;
    setPassword(name, oldAndNew.hash);
    return {};
}

// For each account that leads to his players: whoever knows an old password would still come in by another name.
void Accounts::setPassword(const std::string& name, std::string_view hash)
{
    const Value holder = holderFor(name);
    for (const auto& [other, account] : all_.entries())
        if (holderFor(std::string(other.text())) == holder) account.set("password", hash);
    changed_ = true;
}

Accounts::Reason Accounts::sendCode(const std::string& phone, bool mustBeNew)
{
    if (!isPhoneNumber(phone)) return noPhone;
    if (mustBeNew && all_.has(phone)) return nameTaken;
    const auto code = rt::padded(rt::secureIndex(1'000'000), 6);
    codes_[phone] = code;
    std::cout << "A message to " << phone << ": your security code is " << code << std::endl;
    return {};
}

bool Accounts::useCode(const std::string& phone, std::string_view code)
{
    const auto sent = codes_.extract(phone); // one try a code, right or wrong
    return !sent.empty() && sent.mapped() == code;
}

void Accounts::takeOver(const std::string& name, const std::string& replaced, const Passwords& ofReplaced)
{
    const Value holder = logIn(replaced, ofReplaced);
    if (holder.isUndefined() || name == replaced) return;
    all_[name].set("replaces", replaced);
    if (isBound(name)) {
        holder.set("masterAccount", name);
        holder.set("slaveAccount", replaced);
    }
    changed_ = true;
}

Value Accounts::holderFor(const std::string& name) const
{
    const Value account = find(name), replaced = account["replaces"];
    return replaced.isText() ? holderFor(std::string(replaced.text())) : account;
}

// The password may have been changed since it was compared.
Value Accounts::logIn(const std::string& name, const Passwords& tried) const
{
    return tried.fits && tried.kept == hashOf(name) ? holderFor(name) : Value();
}

void Accounts::addPlayer(const std::string& name, const std::string& uid)
{
    holderFor(name)["players"].push(uid);
    changed_ = true;
}

bool Accounts::owns(const std::string& name, std::string_view uid) const
{
    return holderFor(name)["players"].indexOf(uid) >= 0;
}

std::vector<std::string> Accounts::playersOf(const std::string& name) const
{
    std::vector<std::string> uids;
    for (const Value uid : holderFor(name)["players"].items())
        uids.push_back(rt::toText(uid));
    return uids;
}

std::vector<std::string> Accounts::allPlayers() const
{
    std::vector<std::string> uids;
    for (const auto& [name, account] : all_.entries())
        std::ranges::move(playersOf(name.text()), std::back_inserter(uids));
    return uids;
}

void Accounts::setLastPlayer(const std::string& name, const std::string& uid)
{
    const Value holder = holderFor(name);
    if (holder["lastUid"] == uid) return;
    holder.set("lastUid", uid);
    changed_ = true;
}

// --- The file. A second line tells the digest of the first: one wrong byte would lock a player out of all that he has.

void Accounts::load()
{
    const auto bytes = readIfThere(file_);
    if (!bytes) return;
    const std::string_view text = rt::textIn(*bytes), accounts = text.substr(0, text.find('\n'));
    if (accounts.size() < text.size() && text.substr(accounts.size() + 1) != rt::digest::sha256(rt::bytesOf(accounts)))
        damaged(file_, "it is not as it was written");
    all_ = parseFrom(file_, accounts);
    if (!all_.isRecord()) damaged(file_, "it holds no accounts");
    for (const Value account : all_.items())
        if (!isHash(account["password"].text()) || !account["players"].isArray())
            damaged(file_, "an account is not whole");
    // Players once moved to whoever replaced their account. A guest's does not lead to them: his device may know it
    // still, and lets anybody in by it.
    for (const auto& [name, account] : all_.entries()) {
        const Value replaced = account["slaveAccount"], left = all_[replaced.text()];
        const bool wereMoved = account["masterAccount"].text() == name.text() && !account.has("replaces");
        if (!wereMoved || replaced.text().ends_with("@kiv.sys")) continue;
        if (left.isUndefined() || left.has("replaces")) continue; // it leads to the first who replaced it
        account["players"].append(left["players"]);
        left["players"].clear();
        left.set("replaces", name);
    }
}

void Accounts::save()
{
    const std::string accounts = rt::json::write(all_);
    writeText(file_, accounts + '\n' + rt::digest::sha256(rt::bytesOf(accounts)));
    changed_ = false;
}

} // namespace server
