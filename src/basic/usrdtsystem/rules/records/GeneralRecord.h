// A general as his owner has him, below "roles" of an area. What he is by birth stands in the row for his id.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class GeneralRecord : public Record
{
public:
    using Record::Record;

    // --- Who he is
    rt::Key id() const { return keyOf(its()[ID]); }
    bool isA(std::string_view genId) const { return its()[ID] == genId; }
    std::string givenName() const { return textOrEmpty(its()["reName"]); } // by his owner; or ""

    // --- Where he serves
    rt::Key city() const { return keyOf(its()[CITY]); }
    bool isIn(std::string_view cityKey) const { return its()[CITY] == cityKey; }
    void moveTo(const rt::Key& cityKey) const { set(CITY, cityKey); }
    rt::Key chief() const { return keyOf(its()[CHIEF]); } // whose assistant he is; none when he leads
    bool isAssistant() const { return its()[CHIEF].truthy(); }
    bool isOnTask() const { return its()["status"].truthy(); }

    // --- How far he has come
    int experience() const { return number(EXPERIENCE); }
    void setExperience(int points) const { set(EXPERIENCE, points); }
    int grade() const { return number(GRADE); }
    int service() const { return number("srvPt"); } // points, for his next post
    double troops() const { return its()["hp"].number(); }

    // --- His skills: lists of slots, of which one is in force
    rt::Value skillLists() const { return its()["skillList"]; }
    int chosenSkillList() const { return std::clamp(number("skillSltIndex"), 0, std::max(skillLists().size() - 1, 0)); }
    rt::Value skills() const { return its()["skillDtList"]; } // those that he has learnt, by id: {lv, lock}
    int skillLevel(const rt::Key& skillId) const { return rt::toInt(skills()[skillId]["lv"]); }
    rt::Value star() const { return its()["starSkill"]; }    // {lv, isClearSkill, openTS, clearTS}
    rt::Value transformation() const { return its()["mh"]; } // {times, skillId, skillLv}

private:
    static inline const rt::Key ID{"id"}, CITY{"cityId"}, CHIEF{"chiefKey"}, GRADE{"grade"}, EXPERIENCE{"exp"};
};

} // namespace game::rules
