/*
 * Checks the resources of modules one at a time and remembers in passed those that succeeded, so
 * they are not requested again until the cache is cleared. While a check is pending, input is
 * blocked and further checks queue up; onEnd answers the caller and starts the next.
 */
#include "sections/resource/CheckUpdataResource.h"

#include "core/InputBlock.h"
#include "sections/resource/ResourceDownloadWindwo.h"
#include "utils/resource/Resources.h"
#include "utils/view/View.h"

#include <deque>
#include <unordered_set>

namespace game {

namespace {

constexpr int quickMs = 500; // for what comes sooner, a window would only flash up

class Checks final : public rt::Counted
{
public:
    static Checks& instance() { return rt::singleton<Checks>(); }

    struct Check
    {
        rt::Key module;
        CheckUpdataResource::CallBack callBack;
        std::string tip;
    };

    // False means that the caller can go on at once and this call brings no callback; true means
    // that the answer comes later through it.
    bool add(const Check& check)
    {
        if (passed.contains(check.module)) return false;
        if (!block_) return start(check);
        waiting_.push_back(check);
        return true;
    }

    std::unordered_set<rt::Key> passed;

private:
    // False when there is nothing to wait for. The store may answer before it returns, with or without a request.
    bool start(const Check& check)
    {
        current_ = check;
        // Reset before the request, because onEnd may already run inside updateResource.
        hasAnswer_ = false;
        const auto request = Resources::updateResource(check.module, rt::handler(this, &Checks::onEnd),
                                                       rt::handler(this, &Checks::onProgress));
        if (!request || hasAnswer_) return false;
        block_.emplace();
        window_ = rt::App::instance().after(quickMs, rt::handler(this, &Checks::showWindow));
        return true;
    }

    void showWindow() const
    {
        ResourceDownloadWindwo::instance().show(*View::getContainByKey("topSprite"), current_.tip);
    }

    void onProgress(const UpdateItem& request)
    {
        ResourceDownloadWindwo::instance().setCurMax(request.curNum, request.allNum);
    }

    void onEnd(int code)
    {
        hasAnswer_ = true;
        if (code == Resources::CODE_SUCCESS) passed.insert(current_.module);
        // Without a block the answer came while start was still running, and start reports it by
        // returning false.
        if (!block_) return;
        rt::App::instance().cancel(window_);
        block_.reset();
        // The block is gone and current_ is moved out before the callback runs, since the callback
        // may ask for another check, which starts at once and overwrites current_.
        answer(std::exchange(current_, {}));
        // Checks that need no wait are answered on the spot. With A, A, B waiting, a request for
        // the first A stops the loop; once it succeeds, the second A is answered directly and B is
        // started.
        while (!block_ && !waiting_.empty()) {
            const Check next = waiting_.front();
            waiting_.pop_front();
            if (!add(next)) answer(next);
        }
        // The window stays up if another check has begun.
        if (!block_) ResourceDownloadWindwo::instance().hide();
    }

    void answer(const Check& check) const
    {
        const int code = passed.contains(check.module) ? CheckUpdataResource::SUCCESS : CheckUpdataResource::FAIL;
        rt::guarded(ResourceDownloadWindwo::NAME, [&] { check.callBack(code); });
    }

    Check current_;
    bool hasAnswer_ = false;
    std::uint32_t window_ = 0;        // that is going to show
    std::optional<InputBlock> block_; // while a check is pending
    std::deque<Check> waiting_;
};

} // namespace

bool CheckUpdataResource::checkModuleResource(const rt::Key& module, const CallBack& callBack, const std::string& tip)
{
    return Checks::instance().add({module, callBack, tip});
}

void CheckUpdataResource::clearCach() { Checks::instance().passed.clear(); }

void CheckUpdataResource::clearOneCach(const rt::Key& module) { Checks::instance().passed.erase(module); }

} // namespace game
