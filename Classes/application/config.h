#pragma once

#include "Classes/net/thread.h"
#include "Classes/rules/client_identity.h"
#include "framework/xml_document.h"

namespace Hollowmere {

using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

/** The client's version, its configuration and the player's profile. Keys are slash paths that end
 *  in an attribute. */
class GameConfig : public ClientIdentity {
public:
    static GameConfig* shared();

    /** The client's version as shown to the player. */
    static XString get_VersionText();

    /** Reads the configuration and starts a thread that loads its language. */
    bool initializeConfig();
    void waitForLanguage() { languageLoader_.Join(); }
    const XmlParse& get_Config() const { return config_; }
    XString get_ConfigText(const char* key) const { return config_.FindAttribValueEx(key); }

    void loadProfile();
    bool saveProfile();
    /** The profile is saved within some seconds, because the system may end the game without a
     *  word. Called for each `set_ProfileText`; whoever changes `get_Profile()` calls it himself.
     */
    void saveProfileSoon() { isProfileChanged_ = true; }
    void saveChangedProfile() {
        if (isProfileChanged_) saveProfile();
    }
    XmlParse& get_Profile() { return profile_; }
    int get_ProfileNumber(const char* key) const;
    void set_ProfileText(const char* key, const char* value) {
        profile_.AddAttribEx(key) = value;
        saveProfileSoon();
    }
    void set_LowEnergyModel(bool on);
    bool get_LowEnergyModel() const { return lowEnergy_; }

private:
    Thread languageLoader_;
    XmlParse config_;
    XmlParse profile_;
    bool isProfileChanged_ = false;
    bool lowEnergy_ = false;
};

} // namespace Hollowmere
