/*
 * Builds what an update test needs on disk and on the network: a temporary folder tree, archives
 * and version lists in its server folder, and an HTTP server that delivers them. The constructor
 * makes the folders, serve() starts the server and stores its URL, and setup() copies that URL, so
 * serve() has to come first. The handler uses the script and the folder, which are declared before
 * the server and therefore outlive it.
 */
#pragma once

#include "Classes/update/update_worker.h"
#include "framework/checksum.h"
#include "server/http_server.h"
#include "tests/support/temporary_folder.h"
#include "tools/packs/zip_writer.h"

#include <map>
#include <memory>

/** An update server on the loopback address, and the folders of its client. */
class UpdateServer {
protected:
    using Entries = std::map<std::string, std::string>; // contents by file name

    UpdateServer() {
        for (const char* name : {"server", "download/.tmfs", "packages"})
            std::filesystem::create_directories(folder / name);
    }

    void serve() {
        server = std::make_unique<loopback::Server>([this](loopback::Connection& connection) {
            peers::ServeHttp(connection, script, folder / "server");
        });
        // The port is asked from the running server, so the URL can't be known earlier.
        url = "http://127.0.0.1:" + std::to_string(server->port()) + "/";
    }
    Hollowmere::UpdateSetup setup() const {
        using Hollowmere::XString;
        return {XString(folder / "download/"),
                XString(folder / "download/.tmfs/"),
                XString(folder / "packages/"),
                XString(folder / "game.apk"),
                "",
                {XString(url)}};
    }

    /** Writes an archive and returns its MD5. */
    std::string zip(const std::string& name, const Entries& entries) {
        std::filesystem::create_directories(std::filesystem::path(folder / name).parent_path());
        ZipWriter writer(folder / name);
        for (const auto& [entry, bytes] : entries) writer.add(entry, bytes);
        return writer.finish() ? PYX::FileMd5((folder / name).c_str()).c_str() : "not written";
    }
    void list(const std::string& entries) {
        folder.write("server/qm_android/version.xml", "<version>" + entries + "</version>");
    }
    void offerPatch(const Entries& entries) {
        const std::string md5 = zip("server/qm/1.zip", entries);
        // The digest is that of the archive just written, and the patch counts as begun since
        // 2010.
        list(R"(<p Ver="1" File="1.zip" Begin="2010/1/1 0:0:0" MD5=")" + md5 + "\"/>");
    }

    TemporaryFolder folder;
    peers::Script script;
    std::unique_ptr<loopback::Server> server;
    std::string url;
};
