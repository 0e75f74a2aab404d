// Who the player is: his name, his face, and the king whom he made.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class General;

class UIdentity final : public UDtBase
{
public:
    static constexpr auto NAME = "UIdentity";
    static UIdentity& instance() { return rt::singleton<UIdentity>(); }

    // The system, a hidden player and the lords of the campaign have uids too, but the server knows no such players.
    static bool isLordUid(std::string_view uid) { return uid.starts_with("uG"); }
    static bool isUsrUidLegal(std::string_view uid);

    std::string getUsrNickName() const;
    std::string getUsrIconId() const;
    std::string getUsrIconData() const; // a head picture of his own: a JPEG file in Base64

    // --- Reminders by text message
    int getSendMsgOpt() const;
    std::string getSendMsgPhone() const;

    // --- His king general
    rt::Key getCustMasterGenKey() const; // none while he has no king
    int getCustMasterDestoryTime() const;
    rt::Ref<General> kingMasterGen() const;

private:
    friend UIdentity& rt::singleton<UIdentity>();
    UIdentity() = default;
};

} // namespace game
