#include "content/make/Films.h"

#include "content/make/Parallel.h"
#include "runtime/media/FilmLibraries.h"

namespace content {

namespace {

using rt::FilmPart;

const rt::FilmLibraries& av()
{
    const auto* libraries = rt::FilmLibraries::get();
    if (!libraries) throw rt::Error("films need FFmpeg's libraries");
    return *libraries;
}

void must(int answer)
{
    if (answer < 0) throw rt::Error("a film cannot be encoded: error " + std::to_string(answer));
}

// The pictures or the sound of a film.
class Track
{
public:
    // One thread, and nothing that depends on the processor: else the bytes differ from machine to machine.
    Track(AVFormatContext& file, const char* encoderName,
          const std::function<void(AVCodecContext&, AVFrame&)>& describe)
        : file_(file)
    {
        const AVCodec* encoder = av().avcodec_find_encoder_by_name(encoderName);
        if (!encoder) throw rt::Error(std::string("FFmpeg lacks the encoder ") + encoderName);
        codec_.reset(av().avcodec_alloc_context3(encoder));
        codec_->thread_count = 1;
        codec_->flags |= AV_CODEC_FLAG_BITEXACT | AV_CODEC_FLAG_GLOBAL_HEADER;
        describe(*codec_, *frame_);

        AVDictionary* options = nullptr;
        for (const auto& [name, value] :
             {std::pair("preset", "veryfast"), std::pair("crf", "23"), std::pair("x264-params", "cpu-independent=1")})
            av().av_dict_set(&options, name, value, 0);
        const int opened = av().avcodec_open2(codec_.get(), encoder, &options);
        av().av_dict_free(&options);
        must(opened);

        frame_->nb_samples = codec_->frame_size;
        must(av().av_frame_get_buffer(frame_.get(), 0));
        stream_ = av().avformat_new_stream(&file, nullptr);
        stream_->time_base = codec_->time_base;
        must(av().avcodec_parameters_from_context(stream_->codecpar, codec_.get()));
    }

    int samplesEachFrame() const { return codec_->frame_size; }

    void add(std::int64_t stamp, const std::function<void(AVFrame&)>& fill)
    {
        must(av().av_frame_make_writable(frame_.get()));
        fill(*frame_);
        frame_->pts = stamp;
        encode(frame_.get());
    }
    void finish() { encode(nullptr); }

private:
    void encode(const AVFrame* frame)
    {
        must(av().avcodec_send_frame(codec_.get(), frame));
        const FilmPart<AVPacket> packet(av().av_packet_alloc());
        while (av().avcodec_receive_packet(codec_.get(), packet.get()) >= 0) {
            packet->duration = std::max<std::int64_t>(packet->duration, 1);
            packet->stream_index = stream_->index;
            av().av_packet_rescale_ts(packet.get(), codec_->time_base, stream_->time_base);
            must(av().av_interleaved_write_frame(&file_, packet.get()));
        }
    }

    AVFormatContext& file_;
    FilmPart<AVCodecContext> codec_;
    const FilmPart<AVFrame> frame_{av().av_frame_alloc()};
    AVStream* stream_ = nullptr;
};

void addPictures(Track& track, const Film& film)
{
    art::Canvas ground(film.width, film.height, film.path);
    if (film.ground) film.ground(ground);
    const FilmPart<SwsContext> scaler(av().sws_getCachedContext(
        nullptr, film.width, film.height, AV_PIX_FMT_RGB32, film.width, film.height, AV_PIX_FMT_YUV420P,
        SWS_BILINEAR | SWS_BITEXACT | SWS_ACCURATE_RND, nullptr, nullptr, nullptr));
    for (int i = 0; i < std::lround(film.seconds * Film::fps); ++i) {
        art::Canvas canvas(film.width, film.height, film.path);
        canvas.put(ground);
        film.draw(canvas, double(i) / Film::fps);
        cairo_surface_t* surface = cairo_get_target(canvas);
        cairo_surface_flush(surface);
        const std::uint8_t* const planes[4]{cairo_image_surface_get_data(surface)};
        const int rows[4]{cairo_image_surface_get_stride(surface)};
        track.add(
            i, [&](AVFrame& to) { av().sws_scale(scaler.get(), planes, rows, 0, film.height, to.data, to.linesize); });
    }
    track.finish();
}

void addSound(Track& track, const std::vector<float>& sound)
{
    const auto length = std::size_t(track.samplesEachFrame());
    for (std::size_t from = 0; from < sound.size(); from += length)
        track.add(std::int64_t(from), [&](AVFrame& to) {
            for (std::size_t i = 0; i < length; ++i)
                reinterpret_cast<float*>(to.data[0])[i] = from + i < sound.size() ? sound[from + i] : 0;
        });
    track.finish();
}

rt::Bytes encode(const Film& film)
{
    AVFormatContext* made = nullptr;
    must(av().avformat_alloc_output_context2(&made, nullptr, "mp4", nullptr));
    const FilmPart<AVFormatContext> file(made);
    file->flags |= AVFMT_FLAG_BITEXACT;

    Track pictures(*file, "libx264", [&](AVCodecContext& codec, AVFrame& frame) {
        codec.time_base = {1, Film::fps};
        codec.width = frame.width = film.width;
        codec.height = frame.height = film.height;
        frame.format = codec.pix_fmt = AV_PIX_FMT_YUV420P;
    });
    std::optional<Track> sound;
    if (!film.sound.empty())
        sound.emplace(*file, "aac", [](AVCodecContext& codec, AVFrame& frame) {
            codec.time_base = {1, Film::soundRate};
            codec.sample_rate = Film::soundRate;
            frame.format = codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
            for (auto* layout : {&codec.ch_layout, &frame.ch_layout})
                av().av_channel_layout_default(layout, 1);
        });

    must(av().avio_open_dyn_buf(&file->pb));
    must(av().avformat_write_header(file.get(), nullptr));
    if (sound) addSound(*sound, film.sound);
    addPictures(pictures, film);
    must(av().av_write_trailer(file.get()));

    std::uint8_t* written = nullptr;
    const int size = av().avio_close_dyn_buf(file->pb, &written);
    rt::Bytes bytes(written, written + size);
    av().av_free(written);
    return bytes;
}

} // namespace

Files makeFilms(const std::vector<Film>& films)
{
    std::vector<rt::Bytes> encoded(films.size());
    inParallel(films.size(), [&](std::size_t i) { encoded[i] = encode(films[i]); });
    Files files;
    for (std::size_t i = 0; i < films.size(); ++i)
        files.emplace(films[i].path, File{std::move(encoded[i])});
    return files;
}

} // namespace content
