#include "engine/image_decoder.h"
#include "engine/texture.h"
#include "framework/log.h"
#include "framework/path.h"

#include <chrono>
#include <unordered_map>

namespace pane {
namespace {

/** "ui/x/../a.png" does not open when "ui/x" is no folder, so paths are resolved first. */
std::string keyOf(const char* path) {
    return path && *path ? std::string(_pyxFileFixupPathExA(path, false).c_str()) : std::string();
}

struct Request {
    Link<Texture*> answer;
    Own<Object> target;
};

TextureStore* instance = nullptr;

} // namespace

struct TextureStore::State {
    std::unordered_map<std::string, Own<Texture>> textures;
    /** Everything between the request and the answer, whatever the decoder is doing with it. */
    std::unordered_map<std::string, std::vector<Request>> waiting;
    ImageDecoder decoder;

    Texture* find(const std::string& key) const {
        const auto found = textures.find(key);
        return found == textures.end() ? nullptr : found->second.get();
    }
    Texture* keep(const std::string& key, const std::optional<Image>& image) {
        if (!image) {
            if (!key.empty()) PYX::Log("No picture in \"%s\"", key.c_str());
            return nullptr;
        }
        return textures[key] = Texture::create(*image);
    }
    void request(const std::string& key, Request* request) {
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
    return held ? held : state_->keep(key, ImageDecoder::decodeFile(key));
}

void TextureStore::loadAsync(const char* path, Link<Texture*> answer) {
    const std::string key = keyOf(path);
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
    std::erase_if(state_->textures,
                  [](const auto& entry) { return entry.second->references() == 1; });
}

void TextureStore::reloadAll() {
    for (const auto& [path, texture] : state_->textures)
        if (const std::optional<Image> image = ImageDecoder::decodeFile(path))
            texture->upload(*image);
}

TextureStore::Report TextureStore::report() const {
    const int held = int(state_->textures.size());
    return {held, held + int(state_->waiting.size())};
}

void TextureStore::deliver() {
    using std::chrono::steady_clock;
    const auto enough = steady_clock::now() + std::chrono::milliseconds(8);
    do {
        const std::optional<ImageDecoder::Result> result = state_->decoder.take();
        if (!result) return;
        // Loaded at once by somebody else meanwhile: the world knows that one.
        Own<Texture> texture = state_->find(result->path);
        if (!texture) texture = state_->keep(result->path, result->image);
        // An answer may ask for the same path again.
        const auto requests = state_->waiting.extract(result->path);
        for (const Request& request : requests.mapped()) request.answer(texture);
    } while (steady_clock::now() < enough);
}

} // namespace pane
