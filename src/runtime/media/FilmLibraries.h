// FFmpeg's functions. Its libraries pull in a hundred others, so they are loaded with the first film and not with the
// program. Any thread may ask.
#pragma once

#include "runtime/prelude.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace rt {

// clang-format off
#define RT_FILM_FUNCTIONS(F) \
    F(av_log_set_level) F(av_free) F(av_dict_set) F(av_dict_free) F(av_channel_layout_default) \
    F(av_frame_alloc) F(av_frame_free) F(av_frame_get_buffer) F(av_frame_make_writable) \
    F(av_packet_alloc) F(av_packet_free) F(av_packet_unref) F(av_packet_rescale_ts) \
    F(avcodec_alloc_context3) F(avcodec_free_context) F(avcodec_open2) F(avcodec_find_encoder_by_name) \
    F(avcodec_parameters_to_context) F(avcodec_parameters_from_context) \
    F(avcodec_send_packet) F(avcodec_receive_frame) F(avcodec_send_frame) F(avcodec_receive_packet) \
    F(avformat_open_input) F(avformat_close_input) F(av_find_input_format) F(av_find_best_stream) F(av_read_frame) \
    F(avformat_alloc_output_context2) F(avformat_free_context) F(avformat_new_stream) F(avformat_write_header) \
    F(av_interleaved_write_frame) F(av_write_trailer) F(avio_open_dyn_buf) F(avio_close_dyn_buf) \
    F(sws_getCachedContext) F(sws_scale) F(sws_freeContext) \
    F(swr_alloc_set_opts2) F(swr_init) F(swr_convert) F(swr_get_out_samples) F(swr_free)
// clang-format on

struct FilmLibraries
{
    static const FilmLibraries* get(); // none where they are not installed

#define RT_MEMBER(name) decltype(&::name) name = nullptr;
    RT_FILM_FUNCTIONS(RT_MEMBER)
#undef RT_MEMBER
};

// Holds one of their objects, once they are loaded.
struct FreeFilmPart
{
    void operator()(AVFrame* frame) const { FilmLibraries::get()->av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { FilmLibraries::get()->av_packet_free(&packet); }
    void operator()(AVCodecContext* codec) const { FilmLibraries::get()->avcodec_free_context(&codec); }
    void operator()(SwsContext* scaler) const { FilmLibraries::get()->sws_freeContext(scaler); }
    void operator()(SwrContext* resampler) const { FilmLibraries::get()->swr_free(&resampler); }
    void operator()(AVFormatContext* file) const
    {
        const auto* av = FilmLibraries::get();
        file->iformat ? av->avformat_close_input(&file) : av->avformat_free_context(file);
    }
};
template <class T>
using FilmPart = std::unique_ptr<T, FreeFilmPart>;

} // namespace rt
