#include "utils/load/FUnZip.h"

#include "runtime/app/App.h"
#include "runtime/io/Zip.h"

namespace game {

namespace {

class Unpacking final : public rt::Counted
{
public:
    Unpacking(rt::File archive, rt::File folder, FUnZip::CallBack callBack)
        : archive_(std::move(archive)),
          folder_(std::move(folder)),
          callBack_(std::move(callBack))
    {
        rt::App::instance().after(0, rt::handler(this, &Unpacking::step));
    }

    static rt::Ref<Unpacking>& current()
    {
        static auto& one = *new rt::Ref<Unpacking>;
        return one;
    }

private:
    void step()
    {
        const auto state = rt::attempt([&] { return zip_ ? writeNext() : open(); }, FUnZip::ERROR);
        callBack_(state);
        if (current().get() == this && (state == FUnZip::INITED || state == FUnZip::CHANGE))
            rt::App::instance().after(0, rt::handler(this, &Unpacking::step));
    }

    FUnZip::State open()
    {
        zip_.emplace(archive_);
        return FUnZip::INITED;
    }

    FUnZip::State writeNext()
    {
        const auto& entries = zip_->entries();
        while (next_ < entries.size() && entries[next_].isFolder())
            ++next_;
        if (next_ == entries.size()) return FUnZip::COMPELET;
        const auto& entry = entries[next_];
        const bool isWritten = !entry.isLink && folder_.inside(entry.name).write(zip_->read(next_));
        ++next_;
        return isWritten ? FUnZip::CHANGE : FUnZip::ERROR;
    }

    const rt::File archive_, folder_;
    const FUnZip::CallBack callBack_;
    std::optional<rt::Zip> zip_;
    std::size_t next_ = 0;
};

} // namespace

void FUnZip::unZip(const rt::File& archive, const rt::File& folder, const CallBack& callBack)
{
    if (archive && folder) Unpacking::current() = rt::make<Unpacking>(archive, folder, callBack);
}

void FUnZip::clear() { Unpacking::current() = nullptr; }

} // namespace game
