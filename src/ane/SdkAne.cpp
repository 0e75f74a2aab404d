/*
 * Drives one channel's library as its SdkChannel row prescribes. Calls go out through callSDK; the
 * library answers with status events, which onStatus() matches with the row's reactions. An answer
 * to a sign-in goes through takeAnswer() into user_, then either straight to accept() or first
 * through getSign() and onSign(), which ask the channel's USER_URL about it. visit_ ties a check
 * to the sign-in it was made for, so that a late verdict cannot admit another player.
 */
#include "ane/SdkAne.h"

#include "runtime/app/App.h"
#include "runtime/io/Http.h"
#include "runtime/value/Convert.h"
#include "utils/ApplicationState.h"
#include "utils/DelayCall.h"

namespace game {

using rt::Value;
using Row = SdkChannel;

namespace {

constexpr int checkLimitMs = 30'000;

} // namespace

// --- The start

void SdkAne::initSDK(const Value& item)
{
    item_ = item;
    initialize();
    if (channel_.isMissedInSilence ? !library_ : lacksLibrary(AneEvent::ANE_INIT_FAIL)) return;
    if (isInit_) return;
    make(channel_.start(item_));
    if (channel_.startIs != Row::AWAITED) isInit_ = true;
    const auto announce = rt::handler(this, [this] { report(AneEvent::ANE_INIT_SUCESS); });
    if (channel_.startIs == Row::ANNOUNCED) report(AneEvent::ANE_INIT_SUCESS);
    if (channel_.startIs == Row::ANNOUNCED_LATER) later(nextTurnMs, announce);
}

void SdkAne::initialize()
{
    // True once per library, so the listeners below are added once.
    if (!library_.find(libraryName())) return;
    library_.listen(rt::handler(this, &SdkAne::onStatus));
    if (channel_.openAddress)
        rt::App::instance().addEventListener(rt::App::invoke, rt::handler(this, &SdkAne::onInvoke));
    onFound();
}

// --- What the game asks

void SdkAne::login()
{
    if (lacksLibrary(AneEvent::ANE_LOGIN_FAIL)) return;
    // Stands before the tests for a repeated login, while OPENS_ONCE_STARTED stands after them:
    // such a channel, unstarted, still serves a player who is signed in.
    if (!isInit_ && channel_.wait == Row::NOTHING_UNTIL_STARTED) return;
    if (isLogin_ && channel_.repeat == Row::CHECK_AGAIN) return getSign();
    if (isLogin_ && channel_.repeat == Row::ANNOUNCE_AGAIN) return loginSuccess();
    if (!isInit_ && channel_.wait == Row::OPENS_ONCE_STARTED) return;
    if (channel_.coversGame) ApplicationState::oneNoStop = true;
    if (channel_.loginDelay == 0) return openLogin();
    // A sign-in may come about during the delay, hence the second look at isLogin_.
    later(channel_.loginDelay, rt::handler(this, [this] {
              if (!isLogin_) openLogin();
          }));
}

void SdkAne::openLogin() { make(channel_.login(item_)); }

void SdkAne::enterUserCenter() { make(channel_.userCenter, AneEvent::ANE_USERCENTER_NO); }

void SdkAne::logout() { make(channel_.logout, AneEvent::ANE_LOGOUT_NO); }

void SdkAne::exit() { make(hasExit_ || !channel_.exitsOnlyWithBox ? channel_.exit : nullptr, AneEvent::ANE_EXIT_NO); }

void SdkAne::setData(const Value& role, int type)
{
    if (channel_.roleData && role.isRecord()) make(channel_.roleData(role, type));
}

void SdkAne::make(const Row::Calls& calls) const
{
    for (const auto& [name, arguments] : calls)
        library_.callSDK(name, arguments);
}

void SdkAne::make(Row::CallsOf service, AneEvent::Kind lacking)
{
    service&& library_ ? make(service(item_)) : report(lacking);
}

void SdkAne::onInvoke(rt::Event& event) const
{
    const Value arguments = event.data["arguments"];
    if (arguments.size() > 0) channel_.openAddress(library_, arguments[0]);
}

// --- What the library tells

void SdkAne::onStatus(rt::Event& event)
{
    for (const auto& [codes, effect, kind, loginAfter] : channel_.reactions) {
        if (!std::ranges::count(codes, event.data["code"].text())) continue;
        takeEffect(effect, event.data["level"]);
        if (!kind.empty())
            report(kind, effect == Row::SIGNED_OUT_FOR_A_NEW_LOGIN ? rt::record({{"isStartLogin", true}}) : Value());
        // An empty loginAfter is neither equal to 0 nor above it, so such a row starts no sign-in.
        if (loginAfter == 0) login();
        if (loginAfter > 0) later(*loginAfter, rt::handler(this, &SdkAne::login));
    }
}

void SdkAne::takeEffect(Row::Effect effect, const Value& level)
{
    switch (effect) {
    case Row::NONE: return;
    case Row::STARTED: isInit_ = true; return;
    case Row::ANSWERED:
        if (const Value answer = parsed(level); answer.isRecord()) return takeAnswer(answer);
        if (!channel_.check.accepted) report(AneEvent::ANE_LOGIN_FAIL);
        return;
    case Row::TOLD_OF_EXIT_BOX: hasExit_ = level.truthy(); return;
    case Row::EXITED: return rt::App::instance().exit();
    default: // one of the ways to be signed out
        isLogin_ = false;
        // Makes the verdict of a check still under way count for nothing.
        ++visit_;
        if (effect == Row::SIGNED_OUT_AND_STOPPED) isInit_ = false;
        // With an empty uin, the next answer is not a second one to ANY_SECOND_ANSWER, so it
        // reports no sign-out.
        if (effect == Row::SIGNED_OUT_AND_FORGOTTEN) user_.uin.clear();
    }
}

void SdkAne::takeAnswer(const Value& answer)
{
    const auto field = [&](const char* name) { return name ? textOf(answer[name]) : ""; };
    User user{field(channel_.fields.uin), field(channel_.fields.session), field(channel_.fields.userName)};
    // Compares with the old user_, so it must come before the exchange below.
    if (channel_.change == Row::OTHER_USER_OR_TOKEN ? isOtherThanHeld(user)
                                                    : channel_.change == Row::ANY_SECOND_ANSWER && !user_.uin.empty())
        report(AneEvent::ANE_LOGINOUT);
    if (channel_.check.tellsUin) user.uin = user_.uin;
    // exchange() gives back the former user. The same user and token leave visit_ as it was, and a
    // check under way still counts.
    if (std::exchange(user_, user) != user) ++visit_;
    // CHECK_AGAIN counts him as signed in before the verdict; for the other ways the flag falls
    // here, and accept() raises it for ANNOUNCE_AGAIN alone.
    isLogin_ = channel_.repeat == Row::CHECK_AGAIN;
    channel_.check.accepted ? getSign() : accept();
    if (channel_.afterAnswer) make(channel_.afterAnswer(item_));
}

// --- The check. It does not go through Net, which logs the addresses of what fails.

void SdkAne::getSign()
{
    const Value address = item_[AneConstants::USER_URL];
    if (!address.truthy()) return report(AneEvent::ANE_LOGIN_FAIL);
    const Value form = rt::record({{"open_id", user_.uin}, {"nickName", user_.userName}});
    if (channel_.fields.session) form.set("token", user_.session);
    if (channel_.check.moreFields)
        for (const auto& [name, value] : channel_.check.moreFields(item_).entries())
            form.set(name, value);

    // Shared, because the reply's handler must know the timer's key, and the timer is set only
    // after the request is made.
    const auto limit = std::make_shared<DelayCall::Key>();
    // visit is copied when the check is asked for: if it was sent at visit 3 and a sign-out has
    // since made visit_ 4, onSign() drops its verdict.
    const auto take = [this, limit, visit = visit_](const rt::HttpReply& reply) {
        DelayCall::dlt(*limit);
        onSign(visit, reply);
    };
    const auto call = rt::http({.address = rt::toText(address), .method = "POST", .form = form, .confidential = true},
                               rt::handler(this, take));
    *limit = later(checkLimitMs, rt::handler(this, [this, call] {
                       call->close();
                       onSign(visit_, {});
                   }));
}

void SdkAne::onSign(int visit, const rt::HttpReply& reply)
{
    if (!reply.ok) report(AneEvent::ANE_LOGIN_FAIL);
    if (channel_.check.endsLoading) report(AneEvent::ANE_ENDLOADING);
    // A failed request gets an empty verdict, so the next test ends the method after the reports
    // above.
    const Value verdict = reply.ok ? parsed(reply.text()) : Value();
    if (!verdict.isRecord() || visit != visit_) return; // he has left meanwhile, or another has come
    if (textOf(verdict["code"]) != channel_.check.accepted) {
        // Under CHECK_AGAIN the flag is already up. Left so, the next login() would repeat the
        // check instead of opening the sign-in.
        if (channel_.check.refusalSignsOut) isLogin_ = false;
        return report(AneEvent::ANE_LOGIN_FAIL);
    }
    if (channel_.check.tellsUin) user_.uin = textOf(verdict["uin"]);
    accept();
}

void SdkAne::accept()
{
    if (channel_.repeat == Row::ANNOUNCE_AGAIN) isLogin_ = true;
    loginSuccess();
}

} // namespace game
