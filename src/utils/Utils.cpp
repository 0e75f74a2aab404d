#include "utils/Utils.h"

#include "runtime/value/ClassInfo.h"

namespace game {

using rt::Value;

namespace {

enum CallType
{
    call = 1,
    readAttribute,
    writeAttribute
};

enum TargetType
{
    theClass = 1,
    newObject,
    fromStaticMethod,
    fromStaticAttribute,
    fromCall,
    fromReading
};

constexpr int maxDepth = 64;
const rt::Key callType{"callType"};

int numberOf(const Value& value) { return value.isInt() ? rt::toInt(value) : 0; }

class Performer
{
public:
    Value perform(const Value& cfg, int type)
    {
        ++depth_;
        const Value result = rt::guarded(
            Utils::NAME.text(),
            [&] {
                if (depth_ > maxDepth) throw rt::Error("the description of a call is nested too deeply");
                return performOn(targetOf(cfg), cfg, type);
            },
            nullptr);
        --depth_;
        return result.orElse(nullptr);
    }

private:
    struct Target
    {
        const rt::ClassInfo* theClass = nullptr;
        Value object;

        Value call(const rt::Key& name, const rt::Arguments& arguments) const
        {
            if (theClass) return theClass->callStatic(name, arguments);
            const auto counted = object.as<rt::Object>();
            return counted ? counted->call(name, arguments) : object[name].function()(arguments);
        }
    };

    Target targetOf(const Value& cfg)
    {
        const int type = numberOf(cfg["clasType"]);
        if (type == fromCall || type == fromReading)
            return {nullptr, perform(cfg["getCfg"], type == fromCall ? call : readAttribute)};

        const auto* found = rt::Classes::find(cfg["clas"].text());
        if (!found) throw rt::Error("no such class is open to calls");
        switch (type) {
        case theClass: return {found, {}};
        case newObject: return {nullptr, found->create()};
        case fromStaticMethod:
        case fromStaticAttribute: return {nullptr, found->callStatic(cfg["getKey"].text(), {})};
        default: throw rt::Error("no such kind of target");
        }
    }

    Value performOn(const Target& target, const Value& cfg, int type)
    {
        if (!target.theClass && target.object.isNothing()) return nullptr;
        const rt::Key attribute(cfg["attri"].text());
        switch (type) {
        case call: return target.call(cfg["fun"].text(), argumentsOf(cfg["args"]));
        case readAttribute: return target.theClass ? target.call(attribute, {}) : target.object[attribute];
        case writeAttribute: {
            const Value value = resultOf(cfg["value"]);
            if (target.theClass)
                target.call(attribute, {value});
            else
                target.object.set(attribute, value);
            return nullptr;
        }
        default: return nullptr;
        }
    }

    rt::Arguments argumentsOf(const Value& args)
    {
        rt::Arguments arguments;
        for (int i = 0; i < args.size(); ++i) {
            args.set(i, resultOf(args[i]));
            arguments.push_back(args[i]);
        }
        return arguments;
    }

    Value resultOf(const Value& value)
    {
        return value.isRecord() && value.has(callType) ? perform(value, numberOf(value[callType])) : value;
    }

    int depth_ = 0;
};

} // namespace

Value Utils::executeCall(const Value& cfg)
{
    const int type = numberOf(cfg[callType]);
    if (type < call || type > writeAttribute) {
        rt::note(NAME.text(), "a call of no known type: " + rt::toText(cfg[callType]));
        return nullptr;
    }
    return Performer().perform(cfg, type);
}

} // namespace game
