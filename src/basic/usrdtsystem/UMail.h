// The player's mail: what the server has sent to everybody, and his own. It arrives by its push alone, and screens hear
// of it by the notice MAIL_VEC_CHANGE; the lists that they got before are over then.
#pragma once

#include "basic/usrdtsystem/mail/Mail.h"

namespace game {

class UMail final : public UDtBase, public rules::Mails
{
public:
    static constexpr auto NAME = "UMail", MAIL_VEC_CHANGE = "MAIL_VEC_CHANGE";
    static UMail& instance() { return rt::singleton<UMail>(); }
    static int isSpecialGuideMiss(int type) { return type == TYPE_SPECIAL_GUIDE_MISS_MAIL; }

    void forceReqtRefreshMailList() const;

    // --- Unread ones first, then the heavier, then the later. Reading one does not move it.
    using MailVec = std::vector<rt::Ref<Mail>>;
    const MailVec& normalMailVec() { return cut(normal_, false); }
    const MailVec& getGuideMissMailVec() { return cut(guide_, true); }
    void sortMailVec();
    rt::Ref<Mail> getMail(const rt::Key& id) const; // none once it has gone

    bool isRead(const rt::Key& id) const { return usrMailRecord_["recordList"][id].truthy(); }
    rt::Value getMailRdObj(const rt::Key& id) const { return usrMailRecord_["recordList"][id].orFalsy(noEntry_); }

    // --- What others ask
    bool isMailBtnRedPoint() const;
    rt::Ref<Mail> getFirstUnreadMail(); // or none
    int isRwdMailWaitingGet();

    // --- Guide mails whose prize was claimed since the login
    void setLitterMailPrize(const rt::Key& id) { litterMailPrize_.set(id, true); }
    bool getLitterMailPrize(const rt::Key& id) const { return litterMailPrize_.has(id); }

protected:
    void initFun() override;
    void disposeFun() override;
    void initEvtFun() override;

private:
    friend UMail& rt::singleton<UMail>();
    UMail() = default;

    struct Group
    {
        rt::Value timeStamp, mailList = rt::record();

        rt::Value request() const;
        bool merge(const rt::Value& pushed); // says whether a mail came or went
    };
    static bool isMailMatchExtTerms(const rt::Value& mailObj);
    static bool isMailTimeStampLegal(const rt::Value& mailObj);

    void onPush(const rt::Key& notice, const rt::Value& news);
    void refreshMailVec();
    const MailVec& cut(std::optional<MailVec>& list, bool ofGuide);

    Group serverMail_, personalMail_;
    rt::Value usrMailRecord_;
    const rt::Value noEntry_ = rt::record(), litterMailPrize_ = rt::record();
    std::unordered_map<rt::Key, rt::Borrowed<Mail>> views_;
    MailVec total_;
    std::optional<MailVec> normal_, guide_;
};

} // namespace game
