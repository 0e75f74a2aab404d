#include "utils/Cookie.h"

#include "runtime/io/LocalStore.h"
#include "runtime/io/SecretStore.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"
#include "utils/Session.h"
#include "utils/data/KeyPath.h"

namespace game {

using rt::Value;

namespace {

constexpr auto NAME = "Cookie";
const rt::Key basicKey{"basic"}, userKey{"user"}, usersKey{"users"}, lostKey{"usersLost"};
const rt::Key uidKey{"uid"}, accountKey{"account"}, passwordKey{"password"}, extObjKey{"extObj"};

// --- Accounts. What would let somebody else log in stands in the store of secrets, under the account's name.
// The rest of its entry stands there too, so that it outlives damaged settings.

constexpr std::string_view secretPrefix = "account ", lastAccountSecret = "last account";
std::string secretName(const Value& account) { return rt::textOf(secretPrefix, account.text()); }

Value withSecrets(const Value& stored)
{
    const Value entry = rt::deepCopy(stored);
    const auto secrets = rt::SecretStore::instance().get(secretName(stored[accountKey]));
    if (!secrets) return entry;
    for (const auto& [key, value] : rt::json::parse(*secrets).entries())
        if (!entry.has(key)) entry.set(key, value);
    return entry;
}

Value withoutSecrets(const Value& entry)
{
    const Value stored = rt::deepCopy(entry);
    stored.erase(passwordKey);
    stored.erase(extObjKey);
    const std::string name = secretName(entry[accountKey]);
    if (stored.size() < entry.size())
        rt::SecretStore::instance().set(name, rt::json::write(entry));
    else
        rt::SecretStore::instance().remove(name);
    return stored;
}

Value absentIfEmpty(const std::string& text) { return text.empty() ? Value() : text; }

int findBy(const Value& list, const rt::Key& key, const Value& value)
{
    for (int i = 0; i < list.size(); ++i)
        if (list[i][key] == value) return i;
    return -1;
}

void removeAll(const Value& list, const Value& account)
{
    for (int place; (place = findBy(list, accountKey, account)) >= 0;)
        list.removeAt(place);
}

void forgetSecrets(const Value& list, const Value& account)
{
    if (findBy(list, accountKey, account) < 0) rt::SecretStore::instance().remove(secretName(account));
}

// --- The store

class Store : public rt::Counted
{
public:
    static Store& instance() { return rt::singleton<Store>(); }

    const Value& data() const { return data_; }
    void change() { isChanged_ = true; }

    bool write()
    {
        if (!file_) return false;
        isChanged_ = false;
        const bool worked = file_->flush();
        onWritten(worked);
        return worked;
    }

private:
    friend Store& rt::singleton<Store>();

    Store()
    {
        try {
            file_ = rt::LocalStore::open("kiv");
            data_ = file_->data;
        } catch (const rt::Error& error) {
            Log::save(NAME, "初始Cookie失败:" + error.text());
        }
        for (const rt::Key& section : {basicKey, userKey})
            data_.ensure(section);
        if (!data_[usersKey].isArray()) data_.set(usersKey, rt::array());
        protectAccounts();
        recoverAccounts();
        if ((file_ && file_->wasDamaged) || rt::SecretStore::instance().wasDamaged()) data_.set(lostKey, true);
        DelayCall::addTimeEvtFun(NAME, rt::handler(this, &Store::tick), 0, 1000, 1000, {}, false);
    }

    // Earlier stores kept passwords beside the accounts.
    void protectAccounts()
    {
        const Value list = data_[usersKey];
        for (int i = 0; i < list.size(); ++i) {
            if (!list[i].has(passwordKey) && !list[i].has(extObjKey)) continue;
            list.set(i, withoutSecrets(list[i]));
            isChanged_ = true;
        }
    }

    // Those that only the secrets know: the settings were damaged, or the run ended before they were written.
    void recoverAccounts()
    {
        const Value list = data_[usersKey];
        for (const auto& name : rt::SecretStore::instance().names()) {
            if (!name.starts_with(secretPrefix) || name == secretPrefix) continue;
            const Value account = name.substr(secretPrefix.size());
            if (findBy(list, accountKey, account) >= 0) continue;
            const bool isLast = rt::SecretStore::instance().get(lastAccountSecret) == account.text();
            list.insert(isLast ? 0 : list.size(), withoutSecrets(withSecrets(rt::record({{accountKey, account}}))));
            isChanged_ = true;
        }
    }

    void tick()
    {
        if (file_ && std::exchange(isChanged_, false)) file_->flushLater(rt::handler(this, &Store::onWritten));
    }

    void onWritten(bool worked)
    {
        if (!worked && !hasFailed_) Log::save(NAME, "保存Cookie失败:the settings cannot be written");
        hasFailed_ = !worked;
        isChanged_ |= !worked; // what failed is tried again
    }

    rt::Ref<rt::LocalStore> file_; // none: the settings live until the end of this run
    Value data_ = rt::record();
    bool isChanged_ = false, hasFailed_ = false;
};

Value accounts() { return Store::instance().data()[usersKey]; }

} // namespace

// --- Sections

Value Cookie::basic() { return Store::instance().data().ensure(basicKey); }

Value Cookie::user()
{
    return Store::instance().data().ensure(userKey, Session::uid.empty() ? "null" : rt::Key(Session::uid));
}

void Cookie::clearUser(const std::string& uid)
{
    Store::instance().data().ensure(userKey).erase(uid);
    flush();
}

void Cookie::flush() { Store::instance().change(); }

bool Cookie::forceFlush() { return Store::instance().write(); }

Value Cookie::get(const Value& section, std::initializer_list<rt::Key> path) { return valueAt(section, path); }

void Cookie::set(const Value& section, const Value& value, std::initializer_list<rt::Key> path)
{
    setValueAt(section, value, path);
    flush();
}

void Cookie::forceClearClientCookie()
{
    const Value& data = Store::instance().data();
    data.erase(basicKey);
    data.erase(userKey);
    forceFlush();
}

// --- Accounts

Value Cookie::users()
{
    const Value all = rt::array();
    for (const Value& stored : accounts().items())
        all.push(withSecrets(stored));
    return all;
}

bool Cookie::areAccountsLost() { return Store::instance().data()[lostKey].truthy() && !accounts().size(); }

bool Cookie::canRememberAccounts()
{
    basic().set("writtenTimes", rt::toInt(basic()["writtenTimes"]) + 1); // unchanged settings would not be written
    return forceFlush() && rt::SecretStore::instance().isLasting();
}

Value Cookie::getLastLoginUser(const std::vector<int>& serverIds, bool autoAccount)
{
    const Value list = accounts();
    if (serverIds.empty()) return list.size() ? withSecrets(list[0]) : nullptr;
    for (const Value& stored : list.items())
        if (std::ranges::count(serverIds, rt::toInt(stored["serverID"]))) return withSecrets(stored);
    for (const Value& stored : list.items()) {
        const std::string account(stored[accountKey].text());
        if (autoAccount && !account.empty() && account.find("@kiv.sys") == std::string::npos)
            return withSecrets(stored);
    }
    return nullptr;
}

void Cookie::saveUser(const std::string& uid, int serverID, const std::string& account, const std::string& password,
                      const Value& extObj)
{
    if (uid.empty()) return;
    const Value list = accounts(), name = absentIfEmpty(account);
    Store::instance().data().erase(lostKey);
    rt::SecretStore::instance().set(lastAccountSecret, account);
    removeAll(list, name);
    list.insert(0, withoutSecrets(rt::record({{uidKey, uid},
                                              {"serverID", serverID},
                                              {accountKey, name},
                                              {passwordKey, absentIfEmpty(password)},
                                              {extObjKey, extObj.isNull() ? Value() : extObj}})));
    flush();
}

void Cookie::addAccountToUser(const std::string& uid, const std::string& account, const std::string& password)
{
    const Value list = accounts();
    const int place = findBy(list, uidKey, uid);
    if (uid.empty() || account.empty() || place < 0) return;
    const Value entry = withSecrets(list[place]), before = entry[accountKey];
    entry.set(accountKey, account);
    entry.set(passwordKey, absentIfEmpty(password));
    if (place == 0) rt::SecretStore::instance().set(lastAccountSecret, account);
    list.set(place, withoutSecrets(entry));
    forgetSecrets(list, before);
    flush();
}

void Cookie::deleteUser(const std::string& uid)
{
    const Value list = accounts();
    const int place = findBy(list, uidKey, uid);
    if (uid.empty() || place < 0) return;
    const Value gone = list.removeAt(place);
    forgetSecrets(list, gone[accountKey]);
    flush();
}

void Cookie::deleteAccount(const std::string& account)
{
    const Value list = accounts(), name = absentIfEmpty(account);
    removeAll(list, name);
    forgetSecrets(list, name);
    flush();
}

// --- Servers

Value Cookie::getCookieUidSerId(const std::string& uid) { return getBasePathVal("uidLastSerId", uid); }

void Cookie::setCookieUidSerId(const std::string& uid, const std::string& serverId)
{
    setBasePathVal(serverId, "uidLastSerId", uid);
}

} // namespace game
