#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class KioskBase;
class Slider;
class SpriteRenderer;

// A post where a hero trains one skill or spell while the party travels; or one from which it calls monsters.
class KioskController : public Component {
    DESCRIBED(KioskController)
    FIELD(Ref<KioskBase>, kioskBase);               // what is saved of it
    FIELD(std::string, skillToAdvance);
    FIELD(std::string, mySkillDisplayName);
    FIELD(bool, setSpell);                          // whoever trains there chooses one of its spells
    FIELD(bool, summonMonsters);
    FIELD(float, rangeToReach, 3);

    // It is not there before the party may train that
    FIELD(bool, needsWeaponApproval);
    FIELD(bool, needsSpellApproval);
    FIELD(bool, needsBrewApproval);

    FIELD(std::string, trainingTitle);              // of the menu in which the hero is chosen
    FIELD(std::string, trainingText);
    FIELD(Handle<SpriteRenderer>, charImage);       // who trains there
    FIELD(Handle<Object>, trainingImage);           // stands lower while somebody does
    FIELD(Handle<Slider>, mySlider);                // how far the hero who trains here has come
    FIELD(Handle<Object>, sliderPos);               // below this place; none: below the post

    KioskController();
    void Created() override;
    void OnMouseDown() override;
    void OnMouseUp() override;

    void UpdatePos();                               // of the slider, on the screen
    // Pays out the time trained there, before the hero leaves for this scene or for the party.
    static void CheckForSkillAdvancement(KioskBase& post);

    // Nobody asks for these.
    FIELD(bool, setAbility);
    FIELD(Vec3, myLocation);

private:
    bool MayBeThere() const;
    float DistanceToLeader() const;
};
