// The people of a guild as rows.
#pragma once

#include "basic/component/player/PName.h"
#include "basic/component/player/PlayerHead.h"
#include "sections/gang/ui/cmpt/GangRow.h"

namespace game {

class GangPersonRow : public GangRow // his head and his name
{
public:
    const std::string& usrId() const { return uid_; }

protected:
    void showPerson(const std::string& uid);
    UsrInfo& person() { return *head_->usrInfo(); }

private:
    std::string uid_;
    rt::Borrowed<PlayerHead> head_;
    rt::Borrowed<PName> name_;
};

// A member with his position and contribution. Unfolded it offers what the player may do about him.
class GangMemItem final : public GangPersonRow
{
public:
    static constexpr auto NAME = "GangMemItem";
    GangMemItem();

    void resetItem(const std::string& uid, const rt::Value& memObj, const rt::Key& gangId);

private:
    std::vector<Action> actions() override;
    Action asking(const char* label, const char* text, const char* question, void (*send)(const std::string& uid));

    rt::Key gangId_;
    int position_ = 0;
    const rt::Ref<QmTextfield> post_, score_;
};

// Somebody who wants to join, with both answers.
class GangApplyItem final : public GangPersonRow
{
public:
    GangApplyItem();
    void resetItem(const std::string& uid) { showPerson(uid); }
};

} // namespace game
