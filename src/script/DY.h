// One instance of a class of the script language. The program uses it as any object: it reads and writes the fields and
// calls the methods by name. A failure inside a method is reported and the call gives null.
//
// The fields live in the delegate, which scripts know as "_super": a plain record, until the script puts an object of
// the program there. That object then carries those fields that it has itself, and answers for methods that the class
// lacks.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "script/GenTree.h"
#include "script/Slots.h"

namespace game::script {

class DY final : public rt::Object
{
public:
    // Sets the fields and runs the constructor. An error in the first value of a field reaches the caller.
    static rt::Ref<DY> make(const rt::Ref<GenTree>& tree, Values arguments = {});
    explicit DY(const rt::Ref<GenTree>& tree) : tree_(tree) {}

    static const rt::ClassInfo& classInfo();
    static DY* in(const rt::Value& value); // none when it is something else

    // --- For the program
    const rt::ClassInfo& info() const override { return classInfo(); }
    rt::Value get(const rt::Key& property) const override;
    bool set(const rt::Key& property, const rt::Value& value) override;
    bool has(const rt::Key& property) const override; // refused: an instance cannot be listed
    rt::Value call(const rt::Key& method, const rt::Arguments& arguments) override; // reports a method that is missing
    std::string toText() const override { return tree_->name.text(); }

    // Ends the instance: its callbacks are silent, and using it is an error.
    void dispose();

    // --- For the interpreter
    rt::Value run(const rt::Key& method, Values arguments); // null when there is none
    rt::Value run(Method& method, Values arguments);
    rt::Value runOutside(const Method& text); // statements of no method: errors reach the caller

    bool isReleased() const { return isReleased_; }
    void needAlive() const;
    GenTree& tree() const { return *tree_; }
    rt::Value field(const rt::Key& name) const;
    bool hasField(const rt::Key& name) const;
    void setField(const rt::Key& name, const rt::Value& value);
    bool callField(const rt::Key& name, Values arguments, rt::Value& result); // false when it holds no function

private:
    bool isCarried(const rt::Key& name) const; // by the object in the delegate's place
    void setSuper(const rt::Value& delegate);
    template <class Call>
    rt::Value reported(const rt::Key& method, Values arguments, Call call);

    rt::Ref<GenTree> tree_;
    rt::Value fields_ = rt::record();
    rt::Value super_ = fields_;
    bool isReleased_ = false;
};

} // namespace game::script
