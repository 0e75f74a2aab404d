// Tells the service for game analytics what the player does. Nothing comes back, and without its library nothing goes.
#pragma once

#include "ane/NativeLibrary.h"

namespace game {

class TalkingDataManager final : public rt::Counted
{
public:
    static constexpr auto LIBRARY = "com.kiv.ane.talkingdata.GameAnalytics";
    static TalkingDataManager& instance() { return rt::singleton<TalkingDataManager>(); }

    rt::Value paramObj; // the channel's configuration, before start()
    void start();

    void setAccount(const std::string& userID) const;
    void setRoleData(const rt::Value& role) const; // {roleId, account, zoneName, roleLevel}

    void onReward(double amount, const std::string& reason) const { tell("onReward", {amount, reason}); }
    void onPurchase(const std::string& item, int num, int price) const { tell("onPurchase", {item, num, price}); }
    void onUse(const std::string& item, int num) const { tell("onUse", {item, num}); }
    void onMessionBegin(const std::string& mission) const { tell("onMissionBegin", {mission}); }
    void onMissionCompleted(const std::string& mission) const { tell("onMissionCompleted", {mission}); }
    void onMissionFailed(const std::string& mission, const std::string& cause) const
    {
        tell("onMissionFailed", {mission, cause});
    }
    void onEvent(const std::string& id, const rt::Value& entries) const; // its first ten, as texts

private:
    friend TalkingDataManager& rt::singleton<TalkingDataManager>();
    TalkingDataManager() = default;

    void tell(const rt::Key& operation, const rt::Arguments& arguments) const;

    NativeLibrary service_; // from the start on
};

} // namespace game
