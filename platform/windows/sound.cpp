/*
 * Plays a sine tone in the background. beep() queues a task on a single pooled thread, which
 * computes the samples and hands them to the ALSA functions that Speaker looked up when the first
 * tone ran. Where one of these functions or the device is missing, the tone is silently dropped.
 */
#include "windows/dialogs.h"
#include <QLibrary>
#include <QThreadPool>
#include <cmath>
#include <cstdint>
#include <vector>

namespace {

// Swallows the library's error messages, which would otherwise go to stderr.
void quiet(const char *, int, const char *, int, const char *, ...) {}

/// The sound library, loaded at run time: a till without a loudspeaker doesn't need it.
struct Speaker {
    Speaker() : library("asound", 2) {
        auto onError = reinterpret_cast<int (*)(decltype(&quiet))>(library.resolve("snd_lib_error_set_handler"));
        if (onError) onError(quiet);
        open = reinterpret_cast<decltype(open)>(library.resolve("snd_pcm_open"));
        set = reinterpret_cast<decltype(set)>(library.resolve("snd_pcm_set_params"));
        write = reinterpret_cast<decltype(write)>(library.resolve("snd_pcm_writei"));
        drain = reinterpret_cast<decltype(drain)>(library.resolve("snd_pcm_drain"));
        close = reinterpret_cast<decltype(close)>(library.resolve("snd_pcm_close"));
    }
    void play(const std::vector<int16_t> &tone, unsigned rate) const {
        void *device = nullptr;
        if (!open || !set || !write || !drain || !close || open(&device, "default", 0, 0) < 0) return;
        constexpr int signed16 = 2, interleaved = 3, latency = 50000;            // microseconds
        // The count is in frames, which equals samples because there is one channel. Closing
        // discards what is still buffered, so drain waits until the tone has been heard; an empty
        // tone writes nothing and skips it.
        if (set(device, signed16, interleaved, 1, rate, 1, latency) >= 0 && write(device, tone.data(), tone.size()) > 0) drain(device);
        close(device);
    }
private:
    QLibrary library;
    int (*open)(void **device, const char *name, int stream, int mode);
    int (*set)(void *device, int format, int access, unsigned channels, unsigned rate, int resample, unsigned latency);
    long (*write)(void *device, const void *samples, unsigned long count);
    int (*drain)(void *device), (*close)(void *device);
};

} // namespace

void beep(int hertz, int milliseconds) {
    static QThreadPool one;                      // one thread: tones follow one another, and no script waits for them
    one.setMaxThreadCount(1);
    one.start([=] {
        static const Speaker speaker;
        constexpr unsigned rate = 44100;
        // 100 ms make 4410 samples; a negative length counts as zero.
        std::vector<int16_t> tone(size_t(std::max(0, milliseconds)) * rate / 1000);
        const double fade = rate / 250.;         // without it the tone clicks at both ends
        for (size_t i = 0; i < tone.size(); ++i) {
            // Rises from 0 to 1 over the first 176 samples or so, 4 ms, and falls likewise at the
            // end.
            const double loud = std::min({1., double(i) / fade, double(tone.size() - i) / fade});
            tone[i] = int16_t(9000 * loud * std::sin(2 * M_PI * hertz * double(i) / rate));
        }
        speaker.play(tone, rate);
    });
}
