/*
 * Keeps calls for later and runs them from a queue that is worked through once in each step. A
 * message takes on the group that is current when it is added, and counts down only while that
 * group is current. Its id, returned to the caller, is the handle for cancelling it. Called
 * functions may add or cancel messages during the walk, so the queue copies what it calls and
 * checks afterwards whether the slot still holds the same message.
 */
#include "world/lib/DelayExec.h"

#include "world/lib/CallFunction.h"
#include "world/lib/Pool.h"
#include "world/manager/SceneManager.h"

namespace game::world {

namespace {

struct DelayedMessage
{
    rt::Function fun{};
    rt::Arguments arguments{};
    std::optional<rt::Handler<int()>> condition{};
    int delay = 0;
    // Spares the message from Release, but not from a ChangeGroup that clears.
    bool noclear = false;

    bool isUsing = false;
    int id = 0, addFrame = 0;
    std::string group{};
};

class MessageQueue : public rt::Counted
{
public:
    static MessageQueue& instance() { return rt::singleton<MessageQueue>(); }

    MessageQueue() { SceneManager::instance().eachStep(rt::handler(this, &MessageQueue::ProcessMessage), 10); }

    int add(DelayedMessage message)
    {
        message.isUsing = true;
        message.id = messageIdBase++;
        message.addFrame = currentFrame_;
        message.group = group;
        const auto slot = Pool::AllocIndexClass(messageQueue_);
        messageQueue_[slot] = std::move(message);
        return messageQueue_[slot].id;
    }

    template <class Test>
    bool dropIf(Test test)
    {
        bool any = false;
        // The size is read anew in each round, because dropping a message may add others.
        for (std::size_t slot = 0; slot < messageQueue_.size(); ++slot) {
            if (!messageQueue_[slot].isUsing || !test(messageQueue_[slot])) continue;
            drop(slot);
            any = true;
        }
        return any;
    }

    int messageIdBase = 1;
    std::string group = DelayExec::GROUP_NORMAL;

private:
    void drop(std::size_t slot) { const auto ended = std::exchange(messageQueue_[slot], {}); } // its end may add others

    void ProcessMessage()
    {
        ++currentFrame_;
        // The count is fixed before the walk, so messages appended during it wait for the next
        // step. Those that land in a reused slot are held back by the addFrame test below.
        for (std::size_t slot = 0, count = messageQueue_.size(); slot < count; ++slot) {
            DelayedMessage& message = messageQueue_[slot];
            if (!message.isUsing || message.group != group || message.addFrame == currentFrame_) continue;
            // A delay of 2 goes to 1 in the first step and runs in the second. Delays of 0 and 1
            // both run in the next step.
            if (message.delay > 0) --message.delay;
            // serve may let the vector grow, after which the reference message no longer holds; it
            // must not be used below this line.
            if (message.delay <= 0) serve(slot);
        }
    }

    // What is called may cancel its own message and add another, which then takes this very slot.
    void serve(std::size_t slot)
    {
        // An emptied slot has id 0 and so fails the first test. The step is compared as well,
        // since Init starts the ids again and a new message could carry the old number.
        const auto isStillThere = [&, id = messageQueue_[slot].id] {
            return messageQueue_[slot].id == id && messageQueue_[slot].addFrame != currentFrame_;
        };
        const auto condition = messageQueue_[slot].condition;
        if (condition && !*condition) return drop(slot); // whoever was asked has gone
        // An answer of 0 asks again in the next step, 1 makes the call and ends the message, and
        // any other number makes the call and keeps the message, so it is asked again. Without a
        // condition the answer is 1.
        const int answer = condition ? rt::guarded("DelayExec", *condition) : 1;
        if (answer == 0 || !isStillThere()) return;

        // Function and arguments are copied, because the call may empty this slot or move the
        // whole vector.
        const auto fun = messageQueue_[slot].fun;
        const auto arguments = messageQueue_[slot].arguments;
        rt::guarded("DelayExec", [&] { CallFunction::CallWithMultiParamaters(fun, arguments); });
        if (answer == 1 && isStillThere()) drop(slot);
    }

    std::vector<DelayedMessage> messageQueue_; // due ones run in the order of their slots
    int currentFrame_ = 0;
};

} // namespace

void DelayExec::Init()
{
    // Changing to the current group with clear empties the queue, noclear messages included. This
    // comes before the ids restart at 1, so that an old message does not share its id with a new
    // one.
    ChangeGroup(MessageQueue::instance().group, true);
    MessageQueue::instance().messageIdBase = 1;
}

int DelayExec::DelayCall(double delay, const rt::Function& fun, rt::Arguments arguments)
{
    // The sign is a flag: -30 waits 30 steps just as 30 does, but the message survives Release.
    const int frames = rt::toInt(std::abs(delay));
    return MessageQueue::instance().add(
        {.fun = fun, .arguments = std::move(arguments), .delay = frames, .noclear = delay <= -1});
}

int DelayExec::DelayPointerValue(double delay, const rt::Value& object, const rt::Key& name, const rt::Value& value)
{
    // The value is fixed now and written later; the closure keeps its own handle on the object
    // until then.
    const auto write = [object, name, value] {
        if (const auto target = object.as<rt::Object>())
            target->set(name, value);
        else
            object.set(name, value);
    };
    return DelayCall(delay, rt::handler(&MessageQueue::instance(), write));
}

int DelayExec::DelayRemoveChild(double delay, const rt::Ref<rt::scene::Node>& display)
{
    return DelayCall(delay, rt::handler(display.get(), &rt::scene::Node::removeFromParent));
}

int DelayExec::DelayConditionCall(double delay, const rt::Handler<int()>& condition, const rt::Function& fun,
                                  rt::Arguments arguments)
{
    // The sign is no flag here: a negative delay is due in the next step, and Release drops the
    // message.
    return MessageQueue::instance().add(
        {.fun = fun, .arguments = std::move(arguments), .condition = condition, .delay = rt::toInt(delay)});
}

bool DelayExec::DeleteDelayAction(int id)
{
    // Ids start at 1, so 0 or less stands for no message and counts as done. A positive id that is
    // no longer queued gives false.
    return id <= 0 || MessageQueue::instance().dropIf([id](const DelayedMessage& message) { return message.id == id; });
}

void DelayExec::Release()
{
    MessageQueue::instance().dropIf([](const DelayedMessage& message) { return !message.noclear; });
}

void DelayExec::ChangeGroup(const std::string& groupID, bool clear)
{
    // Without clear nothing is dropped: messages of the old group stand still until that group is
    // current again. Whatever a dropped message adds as it ends still falls into the old group, as
    // the name changes afterwards.
    MessageQueue::instance().dropIf([clear](const DelayedMessage&) { return clear; });
    MessageQueue::instance().group = groupID;
}

} // namespace game::world
