// Errors, and the two guards under which somebody else's code is called.
#pragma once

#include "runtime/prelude.h"

namespace rt {

// What anything in this program throws: a text, a number, and where it happened.
class Error : public std::exception
{
public:
    explicit Error(std::string text, int id = 0);

    const char* what() const noexcept override { return text_.c_str(); }
    const std::string& text() const { return text_; }
    int id() const { return id_; }

    // One function a line, innermost first. Empty for errors thrown inside attempt().
    std::string stack() const;

private:
    std::string text_;
    int id_;
    int depth_ = 0;
    std::array<void*, 24> frames_;
};

// A line for whoever looks after the game: an error that was caught, or a note about data that are odd.
struct Report
{
    std::string_view module;
    std::string_view text;
    const Error* error = nullptr; // none for a note
};

// All reports end here: on standard error until the client puts its log in place. What a sink itself reports goes to
// standard error, so an error in the log cannot loop. Gives back the sink that was there.
using ReportSink = std::function<void(const Report&)>;
ReportSink setReportSink(ReportSink sink);

// Runs without a player also want to read everything on standard error, and to know whether there was an error at all.
void echoReports();
int reportedErrors();

void report(std::string_view module, const Error& error);
void note(std::string_view module, std::string_view text);

namespace detail {
// Inside a catch block: reports the error that is being handled, whatever its type.
void reportCaught(std::string_view module);

struct WithoutStacks
{
    WithoutStacks();
    ~WithoutStacks();
};
} // namespace detail

// Calls subscribers, callbacks and completion handlers: an error is reported with its module, and the fallback
// returned.
template <class Call, class Result = std::invoke_result_t<Call>>
    requires(!std::is_void_v<Result>)
Result guarded(std::string_view module, Call&& call, std::type_identity_t<Result> fallback = {})
{
    try {
        return std::forward<Call>(call)();
    } catch (...) {
        detail::reportCaught(module);
        return fallback;
    }
}

template <class Call>
    requires std::is_void_v<std::invoke_result_t<Call>>
void guarded(std::string_view module, Call&& call)
{
    try {
        std::forward<Call>(call)();
    } catch (...) {
        detail::reportCaught(module);
    }
}

// The same in silence, for places where an error is an ordinary answer.
template <class Call>
auto attempt(Call&& call, std::type_identity_t<std::invoke_result_t<Call>> fallback) -> std::invoke_result_t<Call>
{
    detail::WithoutStacks quick;
    try {
        return std::forward<Call>(call)();
    } catch (...) {
        return fallback;
    }
}

} // namespace rt
