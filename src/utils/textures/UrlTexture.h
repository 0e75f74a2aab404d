// A picture file of its own. Its size is known at once, from the file's first bytes; it is decoded by a worker.
#pragma once

#include "runtime/value/ByteBuffer.h"
#include "utils/textures/BasicTexture.h"

namespace game {

class UrlTexture final : public BasicTexture
{
public:
    UrlTexture(std::string url, bool autoFree, bool async);

protected:
    std::optional<Place> placeOf(const rt::Key&) const override { return Place{region_, {}}; }
    rt::Ref<rt::GpuTexture> create() override;

private:
    bool readSource();

    std::string url_;
    bool async_;
    rt::Rect region_{0, 0, 1, 1};
    rt::Ref<rt::ByteBuffer> source_; // from the reading to the upload
};

} // namespace game
