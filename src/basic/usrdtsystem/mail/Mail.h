// One mail as screens show it.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"
#include "basic/usrdtsystem/rules/Mails.h"
#include "runtime/value/Convert.h"

namespace game {

class Mail final : public PooledView<Mail>
{
public:
    static constexpr auto NAME = "Mail";
    enum MainType
    {
        OF_SERVER,
        PERSONAL
    };
    void resetMail(const rt::Key& id, const rt::Value& mailObj, int mainType = OF_SERVER);

    const rt::Key& id() const { return id_; }
    const rt::Value& mailObj() const { return mailObj_; }
    int mainType() const { return mainType_; }
    int type() const { return rt::toInt(mailObj_["type"]); }
    int isSpecialGuideMiss() const;
    bool r() const; // it is read

    // --- Ready for a text field: only the system's may hold colours
    std::string title() const { return shown("title"); }
    std::string message() const { return shown("message"); }
    std::string sender() const { return mailObj_["sender"].text(); } // a uid; "" for the system

    // --- Seconds
    std::int64_t realTimeStamp() const { return rt::toInt64(mailObj_["realTimeStamp"]); }
    std::int64_t timeStamp() const { return rt::toInt64(mailObj_["timeStamp"]); }
    std::int64_t dur() const { return rt::toInt64(mailObj_["dur"]); }
    std::string dateText() const;
    std::string validityText() const; // in days from the start of today

    // --- Lists of GRwdCost, or nothing
    rt::Value extDt() const { return mailObj_["extDt"]; }
    rt::Value rwdArrGot() const { return mailObj_["rwdArrGot"]; }
    bool canClaim() const { return type() == rules::Mails::TYPE_RWD && !rwdArrGot().truthy(); }

    // --- Records {actType, name, anything, btnActAskMsg}
    rt::Value button() const;
    static rt::Value defButton() { return rules::Mails::usualButtons(rules::Mails::TYPE_NORMAL); }

    double pow() const { return rt::finiteOr(mailObj_["pow"], 0); }
    double sortPow = 0; // the store's

private:
    std::string shown(const rt::Key& field) const;

    rt::Key id_;
    rt::Value mailObj_;
    int mainType_ = OF_SERVER;
};

} // namespace game
