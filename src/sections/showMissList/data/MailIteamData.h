// A guide mail as an entry of the list of rewards.
#pragma once

#include "basic/usrdtsystem/mail/Mail.h"

namespace game {

class MailIteamData final : public rt::Object
{
    struct FromPool
    {};

public:
    static constexpr auto NAME = "MailIteamData";
    static rt::Ref<MailIteamData> getShowItem(const rt::Key& /*module*/) { return pool().take(FromPool{}); }
    static void disShowItem(const rt::Ref<MailIteamData>& entry, const rt::Key& /*module*/) { pool().giveBack(entry); }
    explicit MailIteamData(FromPool) {} // so nobody else can make one

    const rt::ClassInfo& info() const override { return classInfo(); }

    void init(const rt::Ref<Mail>& view)
    {
        mail = view;
        id = view->id();
        title = view->title();
        rwdArr = view->extDt().orElse(nullptr);
    }
    void sclear()
    {
        mail = nullptr;
        id = {};
        title.clear();
        rwdArr = nullptr;
    }

    rt::Key id;
    std::string title;
    rt::Value rwdArr = nullptr;
    rt::Ref<Mail> mail; // the store's

private:
    static rt::Pool<MailIteamData>& pool()
    {
        static rt::Pool<MailIteamData> one(NAME, &MailIteamData::sclear);
        return one;
    }
};

} // namespace game
