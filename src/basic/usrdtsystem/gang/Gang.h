// One guild, as the list of guilds holds it. Take the view from GGangList anew after each change of the list: that of a
// guild which was removed or replaced reads defaults from then on.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"
#include "runtime/value/Convert.h"

namespace game {

class Gang final : public PooledView<Gang>
{
public:
    static constexpr auto NAME = "Gang";

    enum Position // "type" of a member
    {
        NO_GANG = -2,
        OTHER_GANG,
        MASTER,
        DEPUTY,
        MEMBER
    };

    static std::vector<rt::Ref<Gang>> refGangDataVec(); // every guild, in the order of the list

    void resetGang(const rt::Key& gangId);
    const rt::Key& gangId() const { return gangId_; }
    void setGangId(const rt::Key& gangId) { gangId_ = gangId; }

    // --- What it is
    std::string gangName() const { return text("gangName"); }
    std::string icon() const; // two numbers: "2_2"
    std::string notice() const { return text("notice"); }
    std::string creator() const { return text("creator"); }
    int level() const; // from 0; -1 when unknown
    std::uint32_t score() const { return number("score"); }
    std::uint32_t nextLvScore() const;
    bool isReadyToRise() const; // its bar is full, and there is a higher level

    // --- When things happened, and how often
    std::uint32_t timeStamp() const { return number("timeStamp"); }
    std::uint32_t createTime() const { return number("createTime"); }
    std::uint32_t changeNameTime() const { return number("changeNameTime"); }
    std::uint32_t changeIconTime() const { return number("changeIconTime"); }
    std::uint32_t welfareTimes() const { return number("welfareTimes"); }
    std::uint32_t welfareTodayTimes() const { return number("welfareTodayTimes"); }
    std::uint32_t welfareLastTime() const { return number("welfareLastTime"); }
    std::uint32_t expelNum() const { return number("expelNum"); }
    std::uint32_t expelTime() const { return number("expelTime"); }
    rt::Value logData() const { return field("log"); }
    std::uint32_t logTimeStamp() const { return number("logTimeStamp"); } // while it stays, so does the log

    // --- Its people
    rt::Value memList() const { return field("memList"); } // by uid: {type, score}
    std::string masterID() const;
    int curNum() const { return memList().size(); }
    int maxNum() const;
    int kickMemLmt() const; // how many may be expelled
    rt::Value pendingList() const { return field("server")["pendingList"].orElse(rt::array()); }
    rt::Value blackList() const { return field("server")["blackList"].orElse(rt::array()); }

    // --- What is under way
    rt::Value bossOpen() const { return field("bossOpen"); } // {fightId, endTime, hardLevel}
    rt::Value joinGang() const { return field("joinGang"); } // its request to join another: {sendTime, cancleTime}
    bool isHasJoinGangToday() const;
    bool isCancleJoinGangToday() const;

private:
    rt::Value field(const rt::Key& key) const;
    std::string text(const rt::Key& key) const { return rt::toText(field(key).orElse("")); }
    std::uint32_t number(const rt::Key& key) const { return rt::toUint(field(key)); }

    rt::Key gangId_;
};

} // namespace game
