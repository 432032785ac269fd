/*
 * Turns an empty scene object into a person's body without clothes on it: bones, skinned
 * renderers, a ground shadow, inverse kinematics, and eye movement. Build creates the bone
 * transforms first, and their array, indexed as in BoneTree.Names, is what the skeleton, Twists,
 * Ik and the name lookups work on. The worn renderers share one skeleton and are handed to Skin,
 * which also receives the limbs' solver and the distant figure. Only the shadow's material is kept
 * between calls.
 */
using Orvo.Engine.Animation;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// The object of a person: the bones, a renderer for each place where something is worn, and what moves hands and feet to their targets.
/// </summary>
internal static class BodyTemplate
{
    /// <summary>The number of places where something is worn.</summary>
    private const int Slots = 7;

    public static void Build(SceneObject body, Anatomy anatomy)
    {
        // Has to come first: the skeleton, twists, limbs and pivots below pick their transforms
        // from this array, whose order also matches BindPoses.
        var bones = anatomy.Bones.Build(body);
        var skeleton = new Skeleton(body.Transform, bones, anatomy.Bones.BindPoses) { Twists = [.. Twists(anatomy, bones)] };
        // One fixed box in the body's space serves each slot; a height of 1.8 gives a top at 2.3,
        // which leaves room above the head.
        var box = new Bounds(new(-1, -0.2f, -1), new(1, anatomy.Design.Height + 0.5f, 1));
        List<SkinnedRenderer> worn = [];
        // The slot number is cast to SkinPartType, so a renderer's index in the list equals its
        // enum value; the lookup of the face renderer further down relies on this.
        for (var slot = 0; slot < Slots; slot++)
            worn.Add(new SceneObject(((SkinPartType)slot).ToString(), body)
                .Add<SkinnedRenderer>(renderer => (renderer.Skeleton, renderer.LocalBounds) = (skeleton, box)));
        var shade = new SceneObject("Shade", body);
        // Lifted 12 mm, since a sheet level with the ground would flicker against it.
        shade.Transform.LocalPosition = new Vector3(0, 0.012f, 0);
        shade.Transform.LocalAngles = new Vector3(90, 0, 0);
        shade.Add<MeshRenderer>(static sheet => (sheet.Mesh, sheet.Material, sheet.Shadows) = (Shapes.Quad(0.95f, 0.7f), Shade, Shadows.Off));
        body.Add<Skin>(made =>
        {
            (made.SkinMeshRenderers, made.ShadowProjector) = (worn, shade);
            made.FullBodyBipedIK = Ik(body, bones);
            // Reads SkinMeshRenderers, so it must stay after their assignment; the first distance
            // is left out.
            made.FromAfar = DistantFigure.Create(body, made.SkinMeshRenderers, Finisher.Distances[1..]).Renderer;
            made.FullBodyBipedIK.Shows = made.Renderers;
            (made.LeftHand, made.RightHand) = (Bone("LeftHand").Object.Add<HandPoser>(), Bone("RightHand").Object.Add<HandPoser>());
            made.PartPivots =
            [
                new(SkinPartType.Hair, Bone("Head")), new(SkinPartType.Face, Bone("Head")), new(SkinPartType.FaceAccessories, Bone("Head")),
                new(SkinPartType.Body, Bone("Chest")), new(SkinPartType.Hand, Bone("LeftHand")), new(SkinPartType.Pants, Bone("Hips")),
                new(SkinPartType.Shoes, Bone("RightFoot")),
            ];
        });

        body.Add<Glances>(glances =>
        {
            (glances.Eyes, glances.Lids) = ([Bone("LeftEye"), Bone("RightEye")], [Bone("LeftLid"), Bone("RightLid")]);
            (glances.LidTurn, glances.Face) = (FaceMaker.LidTurn, worn[(int)SkinPartType.Face]);
        });

        Transform Bone(string name) => bones[BoneTree.Find(name)];
    }

    /// <summary>The soft dark spot on the ground below the feet.</summary>
    private static Material Shade =>
        field ??= new Material("Unlit/Transparent") { Name = "Shade" }.Set("_Color", Color.Black.WithAlpha(0.8f)).Set("_MainTex", Spot());

    private static Texture Spot()
    {
        const int Side = 64;
        var pixels = new byte[Side * Side * 4];
        for (var i = 0; i < Side * Side; i++)
        {
            // Maps pixel centres to -1..1 on both axes. Pixel 0 gives (-0.98, -0.98), length 1.39,
            // so the value passed to Smooth is negative; near the middle the length is about 0.02
            // and the value 0.98.
            var off = new Vector2(i % Side + 0.5f, i / Side + 0.5f) / (Side / 2f) - Vector2.One;
            pixels[4 * i] = pixels[4 * i + 1] = pixels[4 * i + 2] = 255;
            pixels[4 * i + 3] = (byte)(255 * Maths.Smooth(1 - off.Length()));
        }
        return new Texture(Side, Side, pixels);
    }

    private static BodyIk Ik(SceneObject body, Transform[] bones)
    {
        return body.Add<BodyIk>(ik =>
        {
            (ik.Weight, ik.Pelvis) = (0, Bone("Hips"));
            (ik.LeftArm, ik.RightArm) = (Limb("LeftArm", "LeftForeArm", "LeftHand", -Vector3.UnitZ),
                Limb("RightArm", "RightForeArm", "RightHand", -Vector3.UnitZ));
            (ik.LeftLeg, ik.RightLeg) = (Limb("LeftUpLeg", "LeftLeg", "LeftFoot", Vector3.UnitZ), Limb("RightUpLeg", "RightLeg", "RightFoot", Vector3.UnitZ));
            // The four shares add up to 1, with the neck and head taking 0.8 of it.
            ik.Head = new HeadAim
            {
                Body = body.Transform,
                Bones = [(Bone("Spine"), 0.08f), (Bone("Chest"), 0.12f), (Bone("Neck"), 0.35f), (Bone("Head"), 0.45f)],
            };
        });

        Transform Bone(string name) => bones[BoneTree.Find(name)];
        // The bend is given in the body's space, elbows towards -z and knees towards +z, and is
        // converted with the body's rotation at the time of building.
        Limb Limb(string upper, string lower, string end, Vector3 bend) => new(Bone(upper), Bone(lower), Bone(end), body.Transform.DirectionToWorld(bend));
    }

    private static IEnumerable<TwistBone> Twists(Anatomy anatomy, Transform[] bones)
    {
        foreach (var side in new[] { "Right", "Left" })
        {
            // The twist bone hangs on the forearm, not on the hand, so it gets its share only from
            // here: a hand twisted by 60 degrees turns it by 45.
            yield return Twist("ForeArmTwist", "Hand", "ForeArm", 0.75f);
            // Takes back most of the twist of the upper arm, so that the shoulder is not wrung.
            yield return Twist("ArmTwist", "Arm", "Arm", -0.7f);

            // Lets a bone take a share of the twist of the bone "follows", round the length of the bone "along".
            TwistBone Twist(string bone, string follows, string along, float share)
            {
                var end = along == "Arm" ? "ForeArm" : "Hand";
                var way = Vector3.Normalize(anatomy.Bones[end] - anatomy.Bones[along]);
                // Names without a side find the right arm's joints, so the left axis is the same
                // one with x mirrored.
                if (side == "Left") way.X = -way.X;
                return new TwistBone(bones[BoneTree.Find(side + bone)], bones[BoneTree.Find(side + follows)], way, share);
            }
        }
    }
}
