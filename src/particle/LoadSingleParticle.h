// Loads the folder of one effect: its description, the files that this lists, and then the parse. It answers once,
// whatever goes wrong, and not at all when it is dropped before.
#pragma once

#include "particle/ResourceParticleData.h"
#include "utils/resource/LoadGroup.h"

namespace game::particle {

struct ResourceInfo
{
    std::string url; // of the description
    bool isShowAll = false;
    bool syn = true; // false: the parse waits two frames

    std::string specialUrl() const; // the folder, with its last slash
    std::string name() const;       // the folder's name, which is the effect's
};

class LoadSingleParticle final : public rt::Counted
{
public:
    using Answer = rt::Handler<void(const rt::Ref<ResourceParticleData>& effect)>; // none: it failed

    LoadSingleParticle(ResourceInfo info, Answer answer) : info_(std::move(info)), answer_(std::move(answer)) {}
    ~LoadSingleParticle() override { release(); }

    void start(); // may answer before it returns

private:
    void readDescription(const rt::ByteBuffer& bytes);
    void readSource(const std::string& path);
    void cache(const std::string& key, const rt::Value& data);
    void onPictures(rt::Event& event);
    void parse();
    void fail(std::string_view cause);
    void finish(const rt::Ref<ResourceParticleData>& effect);
    void release();

    ResourceInfo info_;
    Answer answer_;
    rt::Value description_;
    std::vector<std::string> cacheURLs_; // what it has put into ParticleResource
    rt::Ref<LoadGroup> pictures_;
    ResourceParticleData::Bitmaps bitmaps_;
    std::uint32_t deferredParse_ = 0;
};

} // namespace game::particle
