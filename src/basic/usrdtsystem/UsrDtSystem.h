// The root of the player's data: starts all stores after the login, stops them at the logout, and reads and writes his
// own blocks of data.
//
//     UsrDtSystem::instance().getUsrPathData(9, "any", "day", "tries");
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UsrDtSystem final : public UDtBase
{
public:
    static constexpr auto NAME = "UsrDtSystem";
    static UsrDtSystem& instance();

    void initGameDtSystem(const rt::Handler<void()>& callback); // init(), and a call once all stores run

    // The stores let go of the views of what was deleted: when the player is back on the world map.
    void doWaitingDisposes();

    // --- Blocks 0 to 14; another number is an error. What is written here reaches the data at once, and nobody is
    // told.
    rt::Value getIndexDt(int dtIndex) const; // null when there is none
    template <std::convertible_to<rt::Key>... Keys>
    rt::Value getUsrPathData(int dtIndex, const Keys&... path) const
    {
        return getObjectPathData(getIndexDt(dtIndex), path...);
    }
    // A copy of the value; null deletes the last key.
    template <std::convertible_to<rt::Key>... Keys>
    void setUsrPathData(const rt::Value& value, int dtIndex, const Keys&... path) const
    {
        setObjectPathData(getIndexDt(dtIndex), value.isNothing() ? rt::Value(CONST_DEL_KEY_DATA) : copyObject(value),
                          path...);
    }
    // The same with the block's number in front.
    template <std::convertible_to<rt::Key>... Keys>
    rt::Value getIndexDtKeyVal(int dtIndex, const Keys&... path) const
    {
        return getUsrPathData(dtIndex, path...);
    }
    template <std::convertible_to<rt::Key>... Keys>
    void setIndexDtKeyVal(int dtIndex, const rt::Value& value, const Keys&... path) const
    {
        setUsrPathData(value, dtIndex, path...);
    }
    rt::Value data3() const { return getIndexDt(3); }   // items and pieces of generals
    rt::Value data4() const { return getIndexDt(4); }   // days of play, and where he is among other players
    rt::Value data7() const { return getIndexDt(7); }   // battles, biographies, handbook
    rt::Value data9() const { return getIndexDt(9); }   // name, money, missions, counters: the main one
    rt::Value data11() const { return getIndexDt(11); } // times of truce

    // --- What the client changed before the server did. A block that has the record "changed" keeps it there, and in
    // any case its stamp is renewed.
    template <std::convertible_to<rt::Key>... Keys>
    void setDtChanged(int dtIndex, const rt::Value& value, const Keys&... path) const
    {
        recDtChanged(getDtIndexChanged(dtIndex), value, path...);
        recUsrDtChgTimeStamp(dtIndex);
    }
    template <std::convertible_to<rt::Key>... Keys>
    void recDtChanged(const rt::Value& record, const rt::Value& value, const Keys&... path) const
    {
        setObjectPathData(record, copyObject(value), path...);
    }
    rt::Value getDtIndexChanged(int dtIndex) const { return getUsrPathData(dtIndex, "changed"); }
    void recUsrDtChgTimeStamp(int dtIndex) const;

    // --- Reports of the stores: only of what a push brought, which is what the number says.
    void reportErrorLog(int logic = -1, std::string_view message = {}, const rt::Value& extra = "") const;
    static std::string getDtEncode(const rt::Value& value); // for such texts

protected:
    void initFun() override;
    void disposeFun() override;

private:
    friend UsrDtSystem& rt::singleton<UsrDtSystem>();
    UsrDtSystem() = default;

    rt::Handler<void()> whenStarted_;
};

} // namespace game
