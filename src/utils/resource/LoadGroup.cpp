/*
 * Works through a list of items one at a time and tells the outcome by events. Start leads to
 * LoadNext, which reads the current item or makes it from given bytes; LoadOkCallBack stores the
 * result and moves on, LoadErrorCallBack ends the group. The group holds a reference to itself
 * from Start to Release, so it needs no other owner meanwhile. Listeners may release it during an
 * event, and an empty queue is the sign of that.
 */
#include "utils/resource/LoadGroup.h"

#include "runtime/media/Picture.h"
#include "runtime/value/Text.h"
#include "utils/Log.h"
#include "utils/resource/LocalBitmapLoader.h"
#include "utils/resource/Resources.h"

namespace game {

const rt::Key LoadGroup::ALL_COMPLETE{"allComplete"}, LoadGroup::COMPLETE{"complete"}, LoadGroup::ERROR{"error"};

namespace {
const rt::Key NAME{"LoadGroup"};
}

const rt::ClassInfo& LoadedPhoto::classInfo()
{
    static const auto info = rt::describe<LoadedPhoto>("LoadedPhoto");
    return info;
}

void LoadGroup::LoadText(const std::string& id, const std::string& url, const rt::Ref<rt::ByteBuffer>& byteArray)
{
    queue_.push_back({Type::text, id, url, byteArray});
}

void LoadGroup::LoadBinary(const std::string& id, const std::string& url, const rt::Ref<rt::ByteBuffer>& byteArray)
{
    queue_.push_back({Type::binary, id, url, byteArray});
}

void LoadGroup::LoadPhoto(const std::string& id, const std::string& url, const rt::Ref<rt::ByteBuffer>& byteArray)
{
    queue_.push_back({Type::photo, id, url, byteArray});
}

void LoadGroup::LoadPhotoForByteData(rt::ByteBuffer& urlData, int len, const rt::Ref<rt::ByteBuffer>& byteArray)
{
    // A negative length counts as 0. The text read serves as both the name and the url of the
    // item.
    const auto name = urlData.readText(std::size_t(std::max(len, 0)));
    LoadPhoto(name, name, byteArray);
}

void LoadGroup::Start()
{
    // The local reference keeps the object until this method returns, even if everything loads at
    // once and Release has already dropped self_.
    const auto self = self_ = rt::Ref(this);
    if (queue_.empty())
        finish();
    else
        LoadNext();
}

void LoadGroup::Release()
{
    queue_.clear();
    hash_ = rt::record(); // whoever heard of the old one keeps it
    // Moved into a local so that the last reference, and perhaps the object with it, goes only
    // after the members have been changed.
    const auto self = std::move(self_);
}

rt::Ref<rt::Bitmap> LoadGroup::GetPhoto(const std::string& id) const
{
    const auto photo = GetData(id).as<LoadedPhoto>();
    return photo ? photo->bitmap : nullptr;
}

void LoadGroup::LoadNext()
{
    // The flag lets each item be taken up once, so another Start during a load does not read it
    // twice.
    if (current_ >= queue_.size() || std::exchange(queue_[current_].isLoading, true)) return;
    // A copy, because an item that completes at once can lead to Release, which clears the queue
    // while the url is still in use.
    const LoadGroupItem item = queue_[current_];
    if (item.byteArray) return useBytes(item);
    switch (item.type) {
    case Type::text: return DoLoadText(item.url);
    case Type::binary: return DoLoadBinary(item.url);
    case Type::photo: return DoLoadPhoto(item.url);
    }
}

void LoadGroup::useBytes(const LoadGroupItem& item)
{
    const rt::ByteBuffer& bytes = *item.byteArray;
    switch (item.type) {
    case Type::text: return LoadOkCallBack(rt::toUtf8(bytes.rest()));
    case Type::binary:
        // The result gets its own copy of the bytes, so later changes to the given buffer don't
        // reach it.
        return LoadOkCallBack(rt::make<rt::ByteBuffer>(rt::Bytes(bytes.view().begin(), bytes.view().end())));
    case Type::photo: rt::decode(bytes.view(), rt::handler(this, &LoadGroup::onPhoto));
    }
}

void LoadGroup::DoLoadText(const std::string& url)
{
    // Read and answered within the same call, so in a row of texts each item loads inside the
    // callback of the one before.
    const rt::Value text = Resources::readData(NAME, url, DataType::string);
    text.truthy() ? LoadOkCallBack(text) : LoadErrorCallBack(url);
}

void LoadGroup::DoLoadBinary(const std::string& url)
{
    const rt::Value bytes = Resources::readData(NAME, url, DataType::binary);
    bytes.truthy() ? LoadOkCallBack(bytes) : LoadErrorCallBack(url);
}

void LoadGroup::DoLoadPhoto(const std::string& url)
{
    LocalBitmapLoader::loadByPath(
        url, rt::handler(this, [this](const std::string&, const rt::Ref<rt::Bitmap>& bitmap) { onPhoto(bitmap); }));
}

void LoadGroup::onPhoto(const rt::Ref<rt::Bitmap>& bitmap)
{
    if (current_ >= queue_.size()) return; // released meanwhile
    bitmap ? LoadOkCallBack(rt::make<LoadedPhoto>(bitmap)) : LoadErrorCallBack("no picture: " + queue_[current_].url);
}

void LoadGroup::LoadOkCallBack(const rt::Value& data)
{
    if (current_ >= queue_.size()) return; // released meanwhile
    const auto self = self_;
    // Copied, because a listener that releases the group destroys the queue's own string.
    const std::string id = queue_[current_].id;
    // Stored before the event, so that a listener can already fetch it with GetData.
    hash_.set(id, data);
    dispatchEvent(COMPLETE, id);
    // A listener has released the group; without this check the lines below would finish it a
    // second time.
    if (queue_.empty()) return;
    if (++current_ < queue_.size())
        LoadNext();
    else
        finish();
}

void LoadGroup::LoadErrorCallBack(const std::string& error)
{
    if (current_ >= queue_.size()) return;
    const auto self = self_;
    Log::save(NAME.text(), error);
    // Listeners learn only the name of the item; the reason goes to the log.
    dispatchEvent(ERROR, queue_[current_].id);
    Release();
}

void LoadGroup::finish()
{
    // Start comes here directly for a group without items, which therefore completes with an empty
    // record.
    dispatchEvent(ALL_COMPLETE, hash_);
    Release();
}

} // namespace game
