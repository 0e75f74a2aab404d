/*
 * Draws one field per entry, posts what was typed together with the account, and closes when the
 * answer's result is 0. The text moves between field and entry: draw puts it into a new field,
 * stopCurModFun takes it back, and disposeFun wipes it.
 */
#include "sections/renzheng/Certification.h"

#include "basic/ApplicationConfigure.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Json.h"
#include "sections/message/FlyBox.h"
#include "utils/Log.h"
#include "utils/user/UserData.h"

namespace game {

SheetBox::Look Certification::draw(Sheet& sheet)
{
    constexpr int longest = 70;
    for (Entry& entry : entries_) {
        sheet.text(say(entry.label));
        entry.field = sheet.field(NAME, {.key = entry.key, .maxChars = longest});
        entry.field->setText(entry.typed);
    }
    sheet.text(say("renzheng_example"), 4);
    return {.title = say("renzheng_title"), .buttons = ownButtons()};
}

void Certification::stopCurModFun()
{
    // Taking the field leaves null behind, so a second stop without a draw between keeps the saved
    // text.
    for (Entry& entry : entries_)
        if (entry.field) entry.typed = std::exchange(entry.field, nullptr)->text();
    SheetBox::stopCurModFun();
}

void Certification::disposeFun()
{
    SheetBox::disposeFun();
    // Wiped after the base has finished, so that text saved by a stop during its disposal would go
    // too.
    for (Entry& entry : entries_)
        entry.typed.clear();
}

void Certification::confirm()
{
    const rt::Value form = rt::record({{"account", UserData::account()}});
    for (const Entry& entry : entries_)
        form.set(entry.key, entry.field->text());
    const std::string key = rt::toText(UsrDtSystem::instance().data4()["webKey"].orElse("")); // that it is he who asks
    rt::http({.address = ApplicationConfigure::ID_CHECK_URL + "?k=" + key,
              .method = "POST",
              .form = form,
              .confidential = true},
             rt::handler(this, &Certification::onAnswer));
}

// Whatever its status, a body that can be read is the answer.
void Certification::onAnswer(const rt::HttpReply& reply)
{
    // Only a failed reply without a body counts as a network fault.
    if (!reply.ok && reply.bytes.empty()) return FlyBox::addFlyMsg("网络问题，实名认证失败", NAME);
    rt::Value answer;
    try {
        answer = rt::json::parse(reply.text());
    } catch (const rt::Error& error) {
        return Log::save(NAME, error.text()); // the kind of fault and its place, never the text
    }
    FlyBox::addFlyMsg(rt::plainText(rt::toText(answer["message"].orElse(""))), NAME);
    const rt::Value result = answer["result"];
    // A result of 0 closes the window; with 1 it stays open under the message, and the player can
    // correct his entries.
    if ((result.isNumber() || result.truthy()) && rt::toNumber(result) == 0) close(); // none at all is no pass
}

} // namespace game
