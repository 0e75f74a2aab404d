// What may be known of one player. Of the own one it comes from his stores, of any other from the record that the
// server sends on request, and of a lord of the campaign from that lord's general. UsrInfoList hands the views out.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"
#include "runtime/value/Convert.h"

namespace game {

class General;

class UsrInfo final : public PooledView<UsrInfo>
{
public:
    static constexpr auto NAME = "UsrInfo";
    static constexpr std::string_view SYS_ID = "Sys", ANO_ID = "Anonymous";

    static std::string getAnonymousUid(std::string_view uid); // stars for all but four characters at either end
    static std::string getIconImgPath(std::string_view iconId);

    void resetUsrInfo(const std::string& uid, const rt::Value& record);
    bool isUpdateNeeded() const;

    // --- Who he is
    const std::string& uid() const { return uid_; }
    std::string nickName() const;
    std::string iconId() const;
    std::string iconUrl() const;  // of his stock head; "" while it is unknown
    std::string iconData() const; // a picture of his own: a JPEG file in Base64
    int vipLv() const;
    bool showVip() const;
    rt::Ref<General> pveMasterGen() const; // of a lord

    // --- What he has
    int cityNum() const;
    int pvpCityNum() const;
    int genNum() const { return number("ownGenNum"); }
    int pvpGenNum() const;
    std::string gangId() const;
    std::string gangName() const { return text("gangName"); }
    int gangLv() const { return number("gangLv"); }

    // --- When he plays
    std::int64_t loginTs() const;
    std::int64_t logoutTs() const;
    int getOnLineState() const; // 1 online, -1 offline, 0 never seen

protected:
    void disposeFun() override;

private:
    bool isOwn() const;
    std::string text(const rt::Key& key) const { return rt::toText(record_[key].orElse("")); }
    int number(const rt::Key& key) const { return rt::toInt(record_[key]); }
    void onOwnChange(const DataChange& change);

    std::string uid_;
    rt::Value record_;
    std::int64_t refreshedAt_ = 0;
};

} // namespace game
