#include "runtime/value/Error.h"

#include <atomic>
#include <cxxabi.h>
#include <execinfo.h>
#include <iostream>
#include <thread>

namespace rt {

namespace {
thread_local int withoutStacks = 0;
std::atomic<int> errorCount{0};
std::atomic<bool> isEchoing{false};

struct Listener
{
    ReportSink sink;
    std::thread::id thread;
};
Listener& listener()
{
    static auto& one = *new Listener; // objects may still report while the program ends
    return one;
}

// Texts may come from outside, and control characters would steer the terminal.
std::string printable(std::string_view text)
{
    std::string plain(text);
    for (std::size_t i = 0; i < plain.size(); ++i) {
        const auto sign = std::uint8_t(plain[i]), next = std::uint8_t(i + 1 < plain.size() ? plain[i + 1] : 0);
        if ((sign < ' ' && sign != '\n' && sign != '\t') || sign == 0x7F) plain[i] = '?';
        if (sign == 0xC2 && next >= 0x80 && next < 0xA0) plain.replace(i, 2, "?");
    }
    return plain;
}

void toStandardError(const Report& line)
{
    std::cerr << (line.error ? "error " : "note ") << '[' << line.module << "] " << printable(line.text) << '\n';
    if (line.error) std::cerr << line.error->stack();
}

void send(const Report& line)
{
    static thread_local bool sending = false;
    errorCount += line.error != nullptr;
    const auto& [sink, thread] = listener();
    // What a worker reports must not reach the game's objects, which are another thread's.
    if (sending || std::this_thread::get_id() != thread || !sink) return toStandardError(line);
    if (isEchoing) toStandardError(line);
    sending = true;
    try {
        sink(line);
    } catch (...) {
        toStandardError(line);
    }
    sending = false;
}

// "./vermilion(_ZN2rt3AppEv+0x1f) [0x55...]" becomes "rt::App()+0x1f".
std::string readableFrame(const std::string& frame)
{
    const auto open = frame.find('('), plus = frame.find('+', open), close = frame.find(')', open);
    if (open == std::string::npos || plus == std::string::npos || plus == open + 1) return frame;
    const auto mangled = frame.substr(open + 1, plus - open - 1);
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(mangled.c_str(), nullptr, nullptr, &status), free);
    return (name ? std::string(name.get()) : mangled) + frame.substr(plus, close - plus);
}
} // namespace

Error::Error(std::string text, int id) : text_(std::move(text)), id_(id)
{
    if (!withoutStacks) depth_ = backtrace(frames_.data(), int(frames_.size()));
}

std::string Error::stack() const
{
    if (!depth_) return {};
    std::unique_ptr<char*, void (*)(void*)> names(backtrace_symbols(frames_.data(), depth_), free);
    std::string all;
    for (int i = 1; names && i < depth_; ++i) // frame 0 is the constructor
        all += "    " + readableFrame(names.get()[i]) + '\n';
    return all;
}

ReportSink setReportSink(ReportSink sink)
{
    listener().thread = std::this_thread::get_id();
    return std::exchange(listener().sink, std::move(sink));
}

void echoReports() { isEchoing = true; }

int reportedErrors() { return errorCount; }

void report(std::string_view module, const Error& error) { send({module, error.text(), &error}); }

void note(std::string_view module, std::string_view text) { send({module, text}); }

namespace detail {

void reportCaught(std::string_view module)
{
    try {
        throw;
    } catch (const Error& error) {
        report(module, error);
    } catch (const std::exception& error) {
        report(module, Error(error.what()));
    } catch (...) {
        report(module, Error("something that is no exception was thrown"));
    }
}

WithoutStacks::WithoutStacks() { ++withoutStacks; }
WithoutStacks::~WithoutStacks() { --withoutStacks; }

} // namespace detail

} // namespace rt
