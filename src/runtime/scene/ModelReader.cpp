/*
 * Decodes the whole file into a local Model first and then hands its pieces to finalizeAsset, so
 * one call of proceedParsing does all the work.
 */
#include "runtime/scene/ModelReader.h"

#include "runtime/scene/Mesh.h"
#include "runtime/scene/ModelFile.h"
#include "runtime/value/ByteBuffer.h"

namespace rt::scene {

// The caller's budget is dropped: with 0 the base makes its one step inside the call.
void ModelReader::parseAsync(const Value& bytes, double) { ParserBase::parseAsync(bytes, 0); }

bool ModelReader::proceedParsing()
{
    Model model;
    try {
        const auto bytes = data_.as<ByteBuffer>();
        model = readModel(bytes ? bytes->view() : ByteView());
    } catch (const Error& error) {
        dieWithError(error.text());
        return false;
    }

    for (auto& part : model.parts) {
        const auto geometry = make<Geometry>(std::move(part.geometry));
        // The geometry is named directly, before its event goes out; the mesh gets the same name
        // through finalizeAsset.
        geometry->name = part.name;
        finalizeAsset(geometry);
        finalizeAsset(make<Mesh>(geometry), part.name);
    }
    if (!model.joints.empty()) finalizeAsset(make<Skeleton>(std::move(model.joints)));
    for (auto& clip : model.clips)
        finalizeAsset(make<SkeletonClip>(std::move(clip)));
    if (!model.sheet.clips.empty()) finalizeAsset(make<SpriteSheet>(std::move(model.sheet)));
    return true;
}

} // namespace rt::scene
