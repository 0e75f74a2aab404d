#include "localserver/Player.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/World.h"
#include "localserver/features/generals.h"
#include "localserver/features/mail.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/data/Base64.h"

namespace server {

using game::rules::Deeds;
using rt::Key;
using rt::Value;

std::string Player::pvpKey() const
{
    const Value name = block(4)["pvpData"]["areaName"];
    return name.truthy() ? rt::toText(name) : "pvpAllUser";
}

bool Player::sees(std::string_view area) const
{
    return area == personalKey() || area == worldKey() || area == serverKey() || area == pvpKey();
}

Value Player::block(int number) const { return realm_->area(personalKey()).ensure(rt::textOf(number)); }

game::rules::MainBlock Player::seenMain() const { return realm_->peek(personalKey())["9"]; }

Value Player::cities() const { return world().ensure("citys"); }

Value Player::generals() const { return world().ensureGeneralsOf(uid_); }

bool Player::hasGeneral(const Key& genId) const
{
    for (const std::string& key : {worldKey(), pvpKey()})
        for (const game::rules::GeneralRecord general : realm_->peek(key).generalsOf(uid_).items())
            if (general.isA(genId.text())) return true;
    return false;
}

std::string Player::name() const { return game::Base64::decodeString(rt::toText(main()["nickName"].orElse(""))); }

Value Player::texts(std::string_view table) const
{
    return realm_->content().tableFor(hidden()["language"].text(), table);
}

int Player::vipLevel() const { return game::rules::vipLevel(realm_->content().tables(), main()); }

namespace {
Value listOf(const Value& records) { return records.isArray() ? records : rt::array({records}); }

Stock stockOf(const Player& player)
{
    const Realm& realm = player.realm();
    return {player.main(), player.block(3), realm.content().tables(), realm.clock().seconds()};
}

bool isShownIn(const Value& price, const game::rules::ThingRecord& part)
{
    for (const game::rules::ThingRecord shown : price.items())
        if (shown.type() == part.type() && shown.id() == part.id() && shown.num() >= part.num()) return true;
    return part.num() <= 0;
}

[[noreturn]] void refuseAsLacking(const Player& player, const Value& cost)
{
    const Value id = cost["id"], texts = player.texts("language");
    const Value name = cost["type"] == int(game::GRwdCost::TYPE_GEN_PIECE)
                           ? texts["refusal_pieces"]
                           : player.texts("propCon")[id]["name"].orElse(texts[rt::textOf("refusal_", id)]);
    refuse(rt::textOf("not enough ", id), "refusal_lacking", rt::record({{"name", name}, {"num", cost["num"]}}));
}
} // namespace

void Player::pay(const Value& cost)
{
    deposit(cost);
    countSpent(cost);
}

void Player::deposit(const Value& cost)
{
    const Stock stock = stockOf(*this);
    for (const Value part : listOf(cost).items()) {
        // His last tap may have made it dearer. When he sees that, he taps again or lets it be.
        if (!price.isNothing() && !isShownIn(price, part)) refuse("he was shown a lower price");
        if (!stock.take(part)) refuseAsLacking(*this, part);
    }
}

Value Player::give(const Value& reward, Caps caps)
{
    const Stock stock = stockOf(*this);
    const Value joined = rt::array();
    for (const game::rules::ThingRecord part : listOf(reward).items()) {
        if (part.type() != game::GRwdCost::TYPE_GENERAL) {
            stock.add(part, caps);
            continue;
        }
        for (int i = 0; i < int(part.num()); ++i)
            joined.push(recruit(*this, part.id(), part.extras()));
    }
    return joined;
}

void Player::count(const Key& deed, int more) { countFor(Deeds::FOR_BOTH, deed, more); }

void Player::countToday(const Key& deed, int more) { countFor(Deeds::FOR_THE_DAY, deed, more); }

// The gold, and the two items that serve as money.
void Player::countSpent(const Value& cost)
{
    for (const game::rules::ThingRecord part : listOf(cost).items()) {
        const std::string id = part.id();
        const int num = int(part.num());
        if (id == game::GRwdCost::ID_USER_MONEY) count("userMoneyCost", num);
        if (Deeds::isCurrency(id)) countFor(Deeds::FOR_GOOD, id + "Cost", num);
    }
}

// A mission's count whose period is over begins anew first, or the deed would be added to what has lapsed.
void Player::countFor(Deeds::Span span, const Key& deed, int more)
{
    const Deeds all = deeds();
    for (const auto& [mission, counter] : main()["ims"].entries())
        all.renewValue(mission);
    all.count(deed, more, span);
}

Deeds Player::deeds() const { return {main(), realm_->content().tables(), Clock::calendar, realm_->clock().seconds()}; }

game::rules::Standing Player::standing() const
{
    using game::rules::PhoneType;
    const std::int64_t opening = openingOf(*realm_);
    return {.tables = realm_->content().tables(),
            .calendar = Clock::calendar,
            .now = realm_->clock().seconds(),
            .uid = uid_,
            .blocks = realm_->area(personalKey()), // a term that reads a daily counter may set it back
            .pve = realm_->peek(worldKey()),
            .pvp = realm_->peek(pvpKey()),
            .server = realm_->peek(serverKey()),
            .home = {.id = realm_->id(), .firstId = realm_->id(), .createTime = opening, .realCreateTime = opening},
            .phoneType = PhoneType(rt::toInt(hidden()["phoneType"].orElse(PhoneType::NONE))),
            .isRwdMailWaiting = isRewardMailWaiting(*this)};
}

void Player::signal(int number, Value value, std::string_view key)
{
    Push push{.number = number, .area = worldKey(), .uid = uid_};
    push.add(key.empty() ? rt::textOf(number) : std::string(key), std::move(value));
    realm_->add(std::move(push));
}

} // namespace server
