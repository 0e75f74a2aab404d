// The chapters of the story. When nothing that shows in the present one is left to do, the player claims its prize and
// the next one begins.
//
//     chapter: {index, name, rwdId, aniKey, ver, missList: [{missKeys, missName, missInfo}]}
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UChapter final : public UDtBase
{
public:
    static constexpr auto NAME = "UChapter";
    static UChapter& instance() { return rt::singleton<UChapter>(); }

    bool isList() const;       // his first mission has begun, so "list" is in use and no longer "list1"
    bool isListOk() const;     // the server says that he is through
    bool isChapterCom() const; // he is through all that this client knows how to play

    rt::Value getNowChapter() const; // null when there is none at all
    // Of the present chapter, unless another is given.
    bool isCanGetPrize(const rt::Value& chapter = {}) const;
    bool isGotPrite(const rt::Value& chapter = {}) const;

    const rt::Value& getChapterAllMissObj() const; // id to 1, of the list that was in use at the first question

protected:
    void disposeFun() override;

private:
    friend UChapter& rt::singleton<UChapter>();
    UChapter() = default;

    rt::Value chapters() const;

    mutable rt::Value config_, allMissions_;
};

} // namespace game
