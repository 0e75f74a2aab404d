// Sends the player's legal name and the number of his identity card to be checked. Neither is stored or logged.
#pragma once

#include "runtime/io/Http.h"
#include "sections/message/SheetBox.h"

namespace game {

class Certification final : public SheetBox
{
public:
    static constexpr auto NAME = "Certification";
    static Certification& instance() { return rt::singleton<Certification>(); }

protected:
    Look draw(Sheet& sheet) override;
    void confirm() override;
    void stopCurModFun() override;
    void disposeFun() override;

private:
    friend Certification& rt::singleton<Certification>();
    Certification() : SheetBox(NAME, {TopBars::WEALTH, BotBarType::NONE}) {}

    void onAnswer(const rt::HttpReply& reply);

    struct Entry // what is typed outlives the field
    {
        const char *key, *label;
        rt::Ref<TextBox> field = {};
        std::string typed = {};
    };
    std::array<Entry, 2> entries_{{{"realName", "renzheng_inputname"}, {"cardNo", "renzheng_inputShenfenzheng"}}};
};

} // namespace game
