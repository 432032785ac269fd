using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Match.Party;

/// <summary>What party modes put onto the road and over the car that everybody is after.</summary>
public static class PartyTemplates
{
    public static void Register()
    {
        Template.Register("Crown", Crown);
        Template.Register("CrownOnRoof", static roof => PartyLooks.Show(roof, "Crown", 0, 0.52f));
        Template.Register("BombOnRoof", static roof => PartyLooks.Show(roof, "Bomb", 0.22f, 0.5f).Object.Add<Fuse>());
        Template.Register("HunterOnRoof", static roof => PartyLooks.Show(roof, "Hunter", 0.3f, 0.7f).Object.Get<Hover>()!.FacesCamera = true);
        Template.Register("Game/Bombardment", Bombardment.Build);
        Template.Register("Well", Well.Build);
        Template.Register("NewBoosters/BoosterGear", BoosterGear.Build);
        Template.Register("NewBoosters/Pumpkin", Pumpkin.Build);
    }

    private static void Crown(SceneObject thing)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (2, true, Vector3.UnitY));
        thing.Add<CrownTrigger>();
        PartyLooks.Show(thing, "Crown", 0.9f);
        new SceneObject("Light", thing).Add<RayVFX>().SetSettings(Theme.Gold, RayVFX.Beacon);
    }
}
