// The round head of a role, from the record that the login lists: {uid, nick, icon, vipLv}. Within the game a
// PlayerHead needs only the uid.
//
//     const auto head = keep(UidIcon::borrow());
//     head->resetUseIcon(role, CirIconBase::SIZE_TYPE1);
#pragma once

#include "basic/component/cirIcon/CirIconBase.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class UidIcon : public PooledDisplay<UidIcon, CirIconBase>
{
public:
    static constexpr auto NAME = "UidIcon";
    static constexpr int longestName = 16;

    void resetUseIcon(const rt::Value& role, int sizeType = 0); // without a known picture: the anonymous head

    void refreshNickName(); // shows it below the head
    void unsetNickName() { name_.reset(); }

    // --- Until the next reset
    void setVIP(int level);
    void unsetVIP() { drop("vip"); }
    void setHighLight();
    void unsetHighLight() { drop("ring"); }
    void setCityNum(int count);
    void unsetCityNum() { drop("cities"); }

protected:
    void showHead(const std::string& url, const std::string& uploaded, int sizeType);
    void showName(const std::string& name);
    std::string backStyle() const override;
    void disposeUiFun() override;

    rt::Borrowed<QmTextfield> name_;

private:
    rt::Value role_;
};

} // namespace game
