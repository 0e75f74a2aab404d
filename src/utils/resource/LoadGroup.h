// Loads named texts, bytes and pictures one after the other.
//
//     const auto group = rt::make<LoadGroup>();
//     group->LoadPhoto("ground", "fight/map/ground.png");
//     group->addEventListener(LoadGroup::ALL_COMPLETE, rt::handler(this, &Terrain::onLoaded));
//     group->Start();
//
// Each item raises COMPLETE with its name, the last one ALL_COMPLETE with a record of everything by name; the first
// failure raises ERROR with the name of its item, and nothing more is loaded. A group serves once and lives until then.
#pragma once

#include "runtime/media/Bitmap.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Event.h"

namespace game {

// A picture as the result of an item.
class LoadedPhoto final : public rt::Object
{
public:
    explicit LoadedPhoto(rt::Ref<rt::Bitmap> bitmap) : bitmap(std::move(bitmap)) {}
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    const rt::Ref<rt::Bitmap> bitmap;
};

class LoadGroup : public rt::Counted, public rt::EventDispatcher
{
public:
    static const rt::Key ALL_COMPLETE, COMPLETE, ERROR;

    // With bytes there is nothing to read: the item is made from them.
    void LoadText(const std::string& id, const std::string& url, const rt::Ref<rt::ByteBuffer>& byteArray = {});
    void LoadBinary(const std::string& id, const std::string& url, const rt::Ref<rt::ByteBuffer>& byteArray = {});
    void LoadPhoto(const std::string& id, const std::string& url, const rt::Ref<rt::ByteBuffer>& byteArray = {});
    // The name stands in the next so many bytes of a buffer.
    void LoadPhotoForByteData(rt::ByteBuffer& urlData, int len, const rt::Ref<rt::ByteBuffer>& byteArray = {});

    void Start();
    virtual void Release(); // stops it and drops what it holds

    int count() const { return int(queue_.size()); }
    rt::Value GetData(const std::string& id) const { return hash_[id]; }
    rt::Ref<rt::Bitmap> GetPhoto(const std::string& id) const;

protected:
    // A subclass may read in another way. Each of these ends, now or later, in one call of LoadOkCallBack or
    // LoadErrorCallBack.
    virtual void DoLoadText(const std::string& url);
    virtual void DoLoadBinary(const std::string& url);
    virtual void DoLoadPhoto(const std::string& url);

    void LoadOkCallBack(const rt::Value& data);
    void LoadErrorCallBack(const std::string& error);

private:
    enum class Type
    {
        text,
        binary,
        photo
    };
    struct LoadGroupItem
    {
        Type type;
        std::string id, url;
        rt::Ref<rt::ByteBuffer> byteArray;
        bool isLoading = false;
    };

    void LoadNext();
    void useBytes(const LoadGroupItem& item);
    void onPhoto(const rt::Ref<rt::Bitmap>& bitmap);
    void finish();

    std::vector<LoadGroupItem> queue_;
    std::size_t current_ = 0;
    rt::Value hash_ = rt::record();
    rt::Ref<LoadGroup> self_; // from the start to the release
};

} // namespace game
