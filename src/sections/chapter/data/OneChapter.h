// One chapter of the story, as its window shows it.
#pragma once

#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"

namespace game {

class OneChapter
{
public:
    explicit OneChapter(const rt::Value& record = {}) : record_(record) {}
    static OneChapter now() { return OneChapter(UChapter::instance().getNowChapter()); }
    explicit operator bool() const { return record_.isRecord(); }

    int index() const { return rt::toInt(record_["index"]); } // 0: the prologue
    std::string title() const { return ConBasicPubBase::instance().getZhangJieStr(index()); }
    std::string name() const { return rules::textOrEmpty(record_["name"]); }
    rt::Key rwdId() const { return rules::keyOf(record_["rwdId"]); }
    rt::Key aniKey() const { return rules::keyOf(record_["aniKey"]); }
    rt::Value missList() const { return record_["missList"].orElse(rt::array()); } // records for OneMissKeys

    bool canPrize() const { return UChapter::instance().isCanGetPrize(record_); }
    bool gotPrize() const { return UChapter::instance().isGotPrite(record_); }

private:
    rt::Value record_;
};

} // namespace game
