// Requests about guilds, and who wants to hear when the server's answer has changed their list.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct DoGangAction
{
    static constexpr auto NAME = "DoGangAction";

    enum Act
    {
        GET_LIST,
        CREATE,
        DISSOLVE,
        CHANGE_NAME,
        CHANGE_ICON,
        APPLY = 6,
        INVITE,
        AGREE_INVITE,
        DEAL_APPLY,
        APPOINT,
        TRAN_MASTER,
        CHANGE_NOTICE,
        MAIL_TO_ALL,
        UP_LEVEL,
        WELFARE,
        DONATE,
        GET_LOG,
        KICK_OR_EXIT,
        RETAKE_MASTER,
        SEND_JOIN_MAIL,
        CANCEL_JOIN_MAIL
    };

    // --- The list. Soon after the last request nothing is sent, and the handlers are called at once.
    static void getGangList(bool force = false);
    static void addGangDataChangeHandler(const rt::Handler<void()>& handler, const rt::Key& name); // one a name
    static void dltGangDataChangeHandler(const rt::Key& name);
    static void dataChange(const rt::Value& value); // takes the server's answer

    // --- Joining and leaving
    static void createGang(const std::string& gangName, const std::string& icon);
    static void applyGang(const std::string& gangId);
    static void sendJoinMail(const std::string& gangId);
    static void cancleJoinMail();
    static void inviteGang(const std::string& uid, const std::string& gangId);
    static void agreeInvite(const std::string& EmailId);
    static void dealApply(const std::string& uid, int type); // 0 accepts, 1 refuses
    static void dealMultiApply(const std::vector<std::string>& uidArr, int type);
    static void kickOrExitGang(const std::string& uid);
    static void dissolveGang();

    // --- Leading
    static void changeName(const std::string& gangName);
    static void changeIcon(const std::string& icon);
    static void changeNotice(const std::string& notice);
    static void appointDeputyMaster(const std::string& uid, int targetPov);
    static void tranMaster(const std::string& uid);
    static void retakeMaster(const std::string& uid); // from a master who stays away
    static void sendMailToAllMem(const std::string& mailMsg);
    static void upGangLevel();
    static void sendWelfare(int type, bool needCheck = true, const std::string& msg = {});

    // --- As a member
    static void donate();
    static void getGangLog(const std::string& gangId);
};

} // namespace game
