// The profile of any player, with what the viewer can do about him:
//
//     Sections::show(UsrDetail::NAME, NAME, UsrDetail::createNormalParam(uid));
#pragma once

#include "core/RunningWin.h"

namespace game {

class ButtonBase;
class DownPubWin;
class UsrInfo;

class UsrDetail final : public RunningWin
{
public:
    static constexpr auto NAME = "UsrDetail";
    static UsrDetail& instance() { return rt::singleton<UsrDetail>(); }

    enum Type // both look and act alike
    {
        TYPE_NORMAL,
        TYPE_JUST_SHOW
    };
    static rt::Value createNormalParam(std::string_view uid)
    {
        return rt::record({{"type", TYPE_NORMAL}, {"uid", uid}});
    }
    static rt::Value createJustShowParam(std::string_view uid)
    {
        return rt::record({{"type", TYPE_JUST_SHOW}, {"uid", uid}});
    }

    enum Relation
    {
        UID_TYPE_MYSELF,
        UID_TYPE_STRANGER,
        UID_TYPE_ASKER,
        UID_TYPE_FRIEND,
        UID_TYPE_BLACK
    };
    static Relation relationTo(const std::string& uid);

    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool /*dispose*/) override { release(); }
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

private:
    friend UsrDetail& rt::singleton<UsrDetail>();
    UsrDetail();
    ~UsrDetail() override;

    void refreshUi();
    double addPerson(rt::Sprite& sheet);
    double addGuild(rt::Sprite& sheet, double top);
    void addVisit(rt::Sprite& sheet, double top);
    void onInfo(const std::string& uid);
    void onButton(ButtonBase& button);
    static void close();

    std::string uid_;
    rt::Ref<UsrInfo> usrInfo_;
    rt::Ref<DownPubWin> frame_;
};

} // namespace game
