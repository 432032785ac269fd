/*
 * Supplies a character's assets for tests: Register adds one body config for each skin type and a
 * template under the name that the configs give as ArmaturePrefab, and Build makes the bones,
 * renderers and limbs of that template. Clothes come from the "Visuals" folder, whose loader looks
 * in Wear first and then falls back to a generic part from Thing. The static constructor adds that
 * folder once, while configs and template are registered anew on each call to Register.
 */
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using static Orvo.Game.Data.OrvoDatabase;

namespace Orvo.Tests.Game.People;

/// <summary>A body of a few bones and clothes with empty meshes, in place of those that the workshop makes.</summary>
internal static class StickFigure
{
    /// <summary>
    /// Keyed by the path that the loader below receives. An entry wins over the fallback, but one
    /// that is put in before Register is lost, since Register clears the dictionary.
    /// </summary>
    public static readonly Dictionary<string, CharacterCustomizationPart> Wear = [];

    /// <summary>
    /// Without an entry, "Hair/Default" gets a new Thing, while "Accessories/Default" and
    /// "Hair/Long" give null.
    /// </summary>
    static StickFigure() => Assets.AddFolder("Visuals", static path => Wear.GetValueOrDefault(path) ?? (path.EndsWith("/Default") && !path.Contains("Accessories") ? Thing() : null), mayLack: true);

    public static void Register()
    {
        Wear.Clear();
        Assets.UnloadAll();
        foreach (var skin in new[] { SkinType.Male, SkinType.Female })
        {
            var config = new CharacterBodyConfig
            {
                Id = $"{skin}",
                skinType = skin,
                ArmaturePrefab = "Stick figure",
                AnimatorController = new AnimatorPlan().Add(new AnimatorState("Locomotion", new Clip("Idle", 1, true))),
                _skinMaterialMap = { [SkinBrightness.Default] = new Material("Lit") },
            };
            // The config is made outside the lambda, so each load hands out this one instance.
            Assets.Add($"BodyConfigs/{skin}", () => config);
        }
        // The name has to equal ArmaturePrefab above, which is how a config refers to its
        // skeleton.
        Template.Register("Stick figure", Build);
    }

    /// <summary>Something with skin, cloth and glass.</summary>
    public static CharacterCustomizationPart Thing(Action<CharacterCustomizationPart>? change = null)
    {
        var made = new CharacterCustomizationPart
        {
            Mesh = new Mesh(),
            MaterialDatas =
            [
                .. new[] { MaterialType.Skin, MaterialType.Opaque, MaterialType.Transparent, MaterialType.Texture }
                    .Select(static type => new MaterialData { Type = type, Material = new Material("Lit") { Name = $"{type}" } }),
            ],
        };
        // The change runs last, so it can replace or drop the defaults. Mesh and materials are new
        // for each call, so it touches no other part.
        change?.Invoke(made);
        return made;
    }

    private static void Build(SceneObject root)
    {
        // Positions are relative to the parent, so the head is 0.95 + 0.7 = 1.65 above the root.
        var hips = Bone("Hips", root, 0, 0.95f);
        var head = Bone("Head", hips, 0, 0.7f);
        root.Add<Skin>(skin =>
        {
            // Values below zero get no renderer.
            skin.SkinMeshRenderers = [.. Enum.GetValues<SkinPartType>().Where(static place => place >= 0)
                .Select(place => new SceneObject($"{place}", root).Add<SkinnedRenderer>())];
            skin.PartPivots = [new PartPivot(SkinPartType.Hair, head.Transform)];
            (skin.LeftHand, skin.RightHand) = (new SceneObject("Left fingers", root).Add<HandPoser>(), new SceneObject("Right fingers", root).Add<HandPoser>());
            skin.FullBodyBipedIK = root.Add<BodyIk>(ik =>
            {
                ik.Pelvis = hips.Transform;
                ik.Head = new HeadAim { Body = root.Transform, Bones = [(head.Transform, 1)] };
                (ik.LeftArm, ik.RightArm) = (Limb(hips, -0.2f, 0.5f, -0.3f), Limb(hips, 0.2f, 0.5f, -0.3f));
                (ik.LeftLeg, ik.RightLeg) = (Limb(hips, -0.1f, 0, -0.45f), Limb(hips, 0.1f, 0, -0.45f));
            });
        });
    }

    /// <summary>
    /// The sign of the length gives the direction: a leg starts at the hips' 0.95 and goes down
    /// 0.45 twice, so it ends 0.05 above the root.
    /// </summary>
    private static Limb Limb(SceneObject on, float x, float y, float length)
    {
        var upper = Bone("Upper", on, x, y);
        var lower = Bone("Lower", upper, 0, length);
        return new Limb(upper.Transform, lower.Transform, Bone("End", lower, 0, length).Transform, Vector3.UnitZ);
    }

    private static SceneObject Bone(string name, SceneObject on, float x, float y)
    {
        var bone = new SceneObject(name, on);
        bone.Transform.LocalPosition = new Vector3(x, y, 0);
        return bone;
    }
}
