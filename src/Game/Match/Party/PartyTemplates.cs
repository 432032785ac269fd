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
        Template.Register("CrownOnRoof", CrownOnRoof);
        Template.Register("BombOnRoof", static roof => PartyLooks.Show(roof, "Bomb", 0.26f, 0.6f).Object.Add<Fuse>());
        // Other hunters have the sign above their name. Over the player's own car it is small and low, so as not to hide the road.
        Template.Register("HunterOnRoof", static roof => HunterOver(roof, 1.1f, 0.85f));
        Template.Register("HunterOnOwnRoof", static roof => HunterOver(roof, 0.1f, 0.42f));
        Template.Register("Game/Bombardment", Bombardment.Build);
        Template.Register("Well", Well.Build);
        Template.Register("NewBoosters/BoosterGear", BoosterGear.Build);
        Template.Register("NewBoosters/Pumpkin", Pumpkin.Build);
    }

    private static void HunterOver(SceneObject roof, float height, float size) =>
        PartyLooks.Show(roof, "Hunter", height, size).Object.Get<Hover>()!.FacesCamera = true;

    private static void Crown(SceneObject thing)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (2, true, Vector3.UnitY));
        thing.Add<CrownTrigger>();
        PartyLooks.Show(thing, "Crown", 0.9f);
        new SceneObject("Light", thing).Add<RayVFX>().SetSettings(Theme.Gold, RayVFX.Beacon);
    }

    // The glitter makes the crown stand out even in front of a crowd.
    private static void CrownOnRoof(SceneObject roof)
    {
        PartyLooks.Show(roof, "Crown", 0, 0.64f);
        new SceneObject("Glitter", roof).Add<Particles>(static glitter =>
        {
            (glitter.Material, glitter.Color, glitter.Rate, glitter.InWorld) = (new Material("Particles/Additive"), Theme.Gold, 26, false);
            (glitter.Life, glitter.Speed, glitter.Size, glitter.Gravity) = (new Spread(0.5f, 1.1f), new Spread(0.1f, 0.6f), new Spread(0.05f, 0.15f), -0.05f);
            (glitter.Shape, glitter.ShapeSize, glitter.ShapePosition) = (EmitterShape.Sphere, new Vector3(0.75f), 0.35f * Vector3.UnitY);
            glitter.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.3f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
    }
}
