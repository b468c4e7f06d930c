/*
 * Keeps loaded textures in a map from resolved path to texture, fills it either at once or through
 * a decoder, and trims it to a memory budget. load() reads and stores in one call, while
 * loadAsync() queues a request under its path and leaves the rest to deliver(). That runs once a
 * frame: it trims first, then takes decoded results, stores them and answers the waiting requests.
 * All of this goes through one State, whose find() also marks a texture as used.
 */
#include "engine/image_decoder.h"
#include "engine/texture.h"
#include "framework/log.h"
#include "framework/path.h"

#include <algorithm>
#include <chrono>
#include <unordered_map>

namespace pane {
namespace {

constexpr size_t kBudget = 160 << 20; // bytes of all textures; a fight of large teams needs them

/** Resolves the path, because "ui/x/../a.png" does not open when "ui/x" is no folder. */
std::string keyOf(const char* path) {
    // A null or empty path gives an empty key, which load() turns into null without reading
    // anything.
    return path && *path ? std::string(_pyxFileFixupPathExA(path, false).c_str()) : std::string();
}

struct Request {
    Link<Texture*> answer;
    Own<Object> target;
};

/** A texture in the cache. */
struct Kept {
    Own<Texture> texture;
    uint64_t lastUse = 0; // the frame in which it was last known to be in use

    // The one remaining reference is the cache's own, so erasing the entry frees the texture.
    bool isUnused() const { return texture->references() == 1; }
};

TextureStore* instance = nullptr;

} // namespace

struct TextureStore::State {
    std::unordered_map<std::string, Kept> textures;
    uint64_t frame = 0;
    /** All open requests by path, whatever the decoder's state. */
    std::unordered_map<std::string, std::vector<Request>> waiting;
    // Members are destroyed in reverse order, so as the last one the decoder goes before the
    // requests and textures.
    ImageDecoder decoder;

    Texture* find(const std::string& key) {
        const auto found = textures.find(key);
        if (found == textures.end()) return nullptr;
        found->second.lastUse = frame;
        return found->second.texture;
    }
    // A failure is logged but not stored, so the next load of that path tries the file again.
    Texture* keep(const std::string& key, Texture* texture) {
        if (texture)
            textures[key] = {texture, frame};
        else if (!key.empty())
            PYX::Log("No picture in \"%s\"", key.c_str());
        return texture;
    }
    /** Called once a frame. */
    void keepBudget() {
        constexpr uint64_t kFramesBetween = 60;
        if (++frame % kFramesBetween == 0) noteUse();
        makeRoom(0);
    }
    void makeRoom(size_t bytes) {
        // The inner minimum keeps the unsigned subtraction from wrapping: 10 MiB wanted leaves a
        // limit of 150 MiB, and 200 MiB wanted leaves 0.
        const size_t most = kBudget - std::min(bytes, kBudget);
        if (Texture::memoryOfAll() <= most) return;
        noteUse();
        std::vector<std::pair<uint64_t, std::string>> unused;
        for (const auto& [path, kept] : textures)
            if (kept.isUnused()) unused.emplace_back(kept.lastUse, path);
        // Pairs compare by frame first, so the textures unused for longest come first; the path
        // only settles ties.
        std::sort(unused.begin(), unused.end());
        for (const auto& [lastUse, path] : unused) {
            if (Texture::memoryOfAll() <= most) break;
            textures.erase(path);
        }
    }
    // Owners don't report when they let go, so use is sampled: a texture released between two
    // samples carries the frame of the last sample or find().
    void noteUse() {
        for (auto& [path, kept] : textures)
            if (!kept.isUnused()) kept.lastUse = frame;
    }
    void request(const std::string& key, Request* request) {
        // Only the first request for a path starts the decoder; later ones join its list. A null
        // request leaves the list empty, so the result is cached and nobody is called.
        const auto [place, isNew] = waiting.try_emplace(key);
        if (request) place->second.push_back(std::move(*request));
        if (isNew) decoder.request(key);
    }
};

TextureStore::TextureStore() : state_(std::make_unique<State>()) {}
TextureStore::~TextureStore() = default;

TextureStore& TextureStore::shared() {
    if (!instance) instance = new TextureStore;
    return *instance;
}

void TextureStore::destroy() {
    delete std::exchange(instance, nullptr);
}

Texture* TextureStore::find(const char* path) const {
    return state_->find(keyOf(path));
}

Texture* TextureStore::load(const char* path) {
    const std::string key = keyOf(path);
    if (key.empty()) return nullptr;
    Texture* held = state_->find(key);
    return held ? held : state_->keep(key, Texture::create(ImageDecoder::readFile(key)));
}

void TextureStore::loadAsync(const char* path, Link<Texture*> answer) {
    const std::string key = keyOf(path);
    // The local owner keeps the texture alive even if the callback removes it from the cache.
    if (const Own<Texture> held = state_->find(key)) {
        answer(held);
        return;
    }
    Request request{answer, answer.target()};
    state_->request(key, &request);
}

void TextureStore::loadAsync(const char* path) {
    const std::string key = keyOf(path);
    if (!key.empty() && !state_->find(key)) state_->request(key, nullptr);
}

void TextureStore::remove(const char* path) {
    state_->textures.erase(keyOf(path));
}

void TextureStore::removeUnused() {
    std::erase_if(state_->textures, [](const auto& entry) { return entry.second.isUnused(); });
}

void TextureStore::makeRoom(size_t bytes) {
    state_->makeRoom(bytes);
}

void TextureStore::reloadAll() {
    // Unused textures go first, so that no file is read for them. The others are initialised in
    // place, which keeps their owners' pointers valid.
    removeUnused();
    for (const auto& [path, kept] : state_->textures)
        kept.texture->init(ImageDecoder::readFile(path));
}

TextureStore::Report TextureStore::report() const {
    const int held = int(state_->textures.size());
    // Open requests count by path: three for the same file add 1.
    return {held, held + int(state_->waiting.size())};
}

void TextureStore::deliver() {
    using std::chrono::steady_clock;
    state_->keepBudget();
    const auto enough = steady_clock::now() + std::chrono::milliseconds(8);
    // The time is checked after a result, so at least one is handled in each frame, however long
    // it takes.
    do {
        const std::optional<ImageDecoder::Result> result = state_->decoder.take();
        if (!result) return;
        // If load() has loaded the file meanwhile, nodes use that texture already.
        Own<Texture> texture = state_->find(result->path);
        if (!texture) {
            // Room is made before the new texture exists, so that old and new ones don't add up
            // beyond the budget when unused ones can go.
            if (result->image)
                makeRoom(result->image->rgba.size() + result->image->packed.size() * 2);
            texture = state_->keep(result->path,
                                   result->image ? Texture::create(*result->image) : nullptr);
        }
        // A callback may request the same path again.
        const auto requests = state_->waiting.extract(result->path);
        // mapped() needs an entry to exist. It does because request() creates one before it asks
        // the decoder, and only this extraction removes it.
        for (const Request& request : requests.mapped()) request.answer(texture);
    } while (steady_clock::now() < enough);
}

} // namespace pane
