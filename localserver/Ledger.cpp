#include "localserver/Ledger.h"

#include "localserver/JsonFile.h"
#include "runtime/io/FileStream.h"
#include "runtime/value/Json.h"

namespace server {

using rt::Value;

namespace {

constexpr std::size_t fewChanges = 1 << 20; // bytes that are never worth writing the whole for

bool isStep(const Value& step) { return step.isArray() && step[0].isArray() && step[0].size() > 0; }

} // namespace

Ledger::Ledger(rt::File file) : file_(std::move(file))
{
    const auto bytes = readIfThere(file_);
    if (!bytes) return;
    // No line holds a zero. A power cut leaves them in place of a change that was not on the disk yet, even where a
    // later one was.
    const std::string_view all = rt::textIn(*bytes), text = all.substr(0, all.find('\0'));
    if (text.empty()) return; // it was never there. Whose player it held will be missed
    wholeSize_ = std::min(text.find('\n'), text.size());
    changesSize_ = all.size() - std::min(wholeSize_ + 1, all.size());
    canGoOn_ = text.ends_with('\n') && text.size() == all.size();
    tree_ = parseFrom(file_, text.substr(0, wholeSize_));
    if (!tree_.isRecord()) damaged(file_, "it holds no record");

    // A last line without its end was being written at a kill. Nobody has heard of that change.
    for (auto from = wholeSize_ + 1, end = text.find('\n', from); end != text.npos; end = text.find('\n', from)) {
        const Value steps = parseFrom(file_, text.substr(from, end - from));
        if (!steps.isArray()) damaged(file_, "a line holds no change");
        for (const Value step : steps.items()) {
            if (!isStep(step)) damaged(file_, "a change names no place");
            apply(step);
        }
        from = end + 1;
    }
}

void Ledger::set(Path path, const Value& value)
{
    if (!tree_.isRecord()) tree_ = rt::record();
    Value held = tree_;
    for (const auto& key : path)
        held = held[key];
    const int first = steps_.size();
    note(path, held, value);
    for (int i = first; i < steps_.size(); ++i)
        apply(steps_[i]);
}

void Ledger::save()
{
    if (!steps_.size()) return;
    if (!canGoOn_ || changesSize_ > std::max(wholeSize_, fewChanges)) return writeWhole();
    const auto line = rt::json::write(steps_) + '\n';
    canGoOn_ = false;
    rt::FileStream stream(file_, rt::FileStream::Mode::append);
    stream.writeText(line);
    stream.startSaving(); // or after a power cut a client may have stored what its server does not know
    canGoOn_ = true;
    changesSize_ += line.size();
    steps_.clear();
}

void Ledger::tidy()
{
    if (steps_.size() || changesSize_) writeWhole();
}

void Ledger::note(Path& path, const Value& held, const Value& value)
{
    if (rt::deepEquals(held, value)) return;
    if (!held.isRecord() || !value.isRecord()) {
        const Value keys = rt::array();
        for (const auto& key : path)
            keys.push(key.text());
        steps_.push(value.isUndefined() ? rt::array({keys}) : rt::array({keys, rt::deepCopy(value)}));
        return;
    }
    const auto noteMember = [&](const rt::Key& key) {
        path.push_back(key);
        note(path, held[key], value[key]);
        path.pop_back();
    };
    for (const auto& [key, member] : value.entries())
        noteMember(key);
    for (const auto& [key, member] : held.entries())
        if (!value.has(key)) noteMember(key);
}

void Ledger::apply(const Value& step)
{
    const Value keys = step[0];
    Value holder = tree_;
    for (int i = 0; i < keys.size() - 1; ++i)
        holder = holder.ensure(rt::Key(keys[i].text()));
    const rt::Key last(keys[keys.size() - 1].text());
    if (step.size() > 1)
        holder.set(last, rt::deepCopy(step[1])); // or later changes would reach into the step before it is saved
    else
        holder.erase(last);
}

void Ledger::writeWhole()
{
    const auto line = rt::json::write(tree_) + '\n';
    writeText(file_, line); // waits for the disk, or a power cut would leave neither old nor new
    wholeSize_ = line.size();
    changesSize_ = 0;
    canGoOn_ = true;
    steps_.clear();
}

} // namespace server
