// The activities: the settings of their screens, and rewards in tiers. A value, as a day or a count of right answers,
// belongs to the first tier whose number is above it.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConAtvPubBase final : public ConTable<ConAtvPubBase>
{
    static constexpr ConPart activities{"basicPub", "atvList"};

public:
    static constexpr ConAbout about{"ConAtvPubBase"};

    // --- Rewards, as they were when the program started. A value above all tiers has the last one.
    std::string getAtvRwdId(const rt::Key& rwdKey, double value, int index = -1) const; // -1: any
    std::string getPreViewIdFromRealRwdId(const rt::Key& rwdKey, double value, std::string_view realRwdId) const;
    int getAtvRwdLevel(const rt::Key& rwdKey, double value) const; // the tier's number; -1 above all

    // --- Settings
    rt::Value getAtvConfig(const rt::Key& atvId) const { return activities(atvId); }
    rt::Value getAtvConfigByKey(const rt::Key& atvId, const rt::Key& key) const // "" for an unknown activity
    {
        const rt::Value activity = activities(atvId);
        return activity.isNull() ? "" : activity[key].orElse(nullptr);
    }
    rt::Value getAtvAllConfigByKey(const rt::Key& key) const { return activities(key).orFalsy(""); } // of all together
    std::string getAtvConfigByKeyNum(const rt::Key& atvId, const rt::Key& key) const
    {
        return inShort(getAtvConfigByKey(atvId, key));
    }
    static std::string inShort(const rt::Value& number); // 25000 is "2万"

protected:
    void initFun() override;
    void disposeFun() override;

private:
    rt::Value tierOf(const rt::Key& rwdKey, double value) const;

    rt::Value rewards_;
};

} // namespace game
