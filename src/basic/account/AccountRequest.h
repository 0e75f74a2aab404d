// The one request that Account works on. It gets a connection that has passed the version check, asks one question
// after the other on it, and tells whoever wants to know how it ended.
#pragma once

#include "basic/account/Account.h"
#include "runtime/value/Event.h"
#include "stream/StreamManager.h"
#include "utils/DelayCall.h"

namespace game {

class AccountRequest final : public rt::Counted
{
public:
    static AccountRequest& instance() { return rt::singleton<AccountRequest>(); }

    // --- What it is about
    Account::Credentials credentials; // forgotten at its end
    std::string securityCode;
    rt::Value extObj;
    rt::Value replaced; // the remembered account to whose players a new one leads
    bool recordPassword = true, play = false, isCreate = false, isBind = false;

    // --- Its course
    bool isBusy() const { return isOpen_ && guard_; } // others have to wait
    bool isOpen() const { return isOpen_; }           // somebody waits for its end
    void begin(const Account::Handler& handler);
    void beginWithRole(const Account::Handler& handler); // the player may take his time

    bool isSecond() const { return isSecond_; }
    void beginAgain(); // on a new connection, once

    // Goes on as soon as the version is accepted, which may be at once; in the game only with what can be done there.
    using Step = void (*)();
    void whenChecked(Step step, bool alsoInGame = false);
    using Then = void (*)(const rt::Value& answer);
    void ask(const Message& question, const MessageType& answer, Then then);

    void end(bool result, const std::string& text = {}, bool closesAfterFailure = true);
    void forget();

private:
    friend AccountRequest& rt::singleton<AccountRequest>();
    AccountRequest() = default;

    void startGuard();
    void onGuard();
    void await(const rt::Key& event, Then then);
    void onAnswer(rt::Event& event);
    void onClose(rt::Event& event);
    void stopListening();
    void remember() const;

    Account::Handler handler_;
    bool isOpen_ = false, isSecond_ = false;
    bool isPatient_ = false; // the guard only lets others pass
    bool isSilent_ = false;  // the guard's time was over before the awaited answer came
    DelayCall::Key guard_ = 0;
    int number_ = 0;

    rt::Key awaited_; // the answer, by its event
    Then then_ = nullptr;
    Step step_ = nullptr;
};

} // namespace game
