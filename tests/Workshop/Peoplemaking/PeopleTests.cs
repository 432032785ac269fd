/*
 * Checks the finished assets and gaits of the people by their data, without playing any scene.
 * Most tests load a customization part by path and inspect its meshes: triangle lists, bone
 * weights, corner colours and simpler levels. Others compare the shop's offers with what
 * PeopleWorkshop holds, and the path of a foot with the speed of its gait. The tests share no
 * state beyond the game that the base class sets up, and geometric helpers are local to the test
 * that needs them.
 */
using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Workshop.Peoplemaking;
using Orvo.Workshop.Peoplemaking.Moves;

namespace Orvo.Tests.Workshop.Peoplemaking;

public class PeopleTests : WholeGame
{
    [Fact]
    public void Everything_that_the_shop_sells_has_a_shape_and_colours_or_moves_somebody()
    {
        // An item is missing when the workshop lacks its key, wherever it is worn. Outside faces
        // and tattoos it is also missing when its first default colour is still white. The query
        // gathers the failures, so one run names them together.
        var missing = from skin in new[] { SkinType.Male, SkinType.Female }
                      from place in Enumerable.Range(0, 7).Select(static place => (SkinPartType)place)
                      from sold in OrvoDatabase.Instance.GetCharacterCustomizationGroups(skin, place)
                      from item in Enumerable.Range(0, sold.items.Count)
                      where !PeopleWorkshop.Items.Contains($"{sold.@group}/{item}")
                          || place != SkinPartType.Face && sold.@group != SkinPartGroup.Tatoo && sold.items[item].defaultOpaqueColors[0] == Color.White
                      select $"{skin} {sold.@group}/{item}";
        Assert.Empty(missing);
        var plan = Assets.Load<CharacterBodyConfig>("BodyConfigs/Male")!.AnimatorController;
        Assert.All(OrvoSettings.Economy.AvatarOffers.animations, move => Assert.NotNull(plan.Find(move.id)));
    }

    [Theory]
    [InlineData("Male/Body/Shirt/0")]
    [InlineData("Female/Pants/Skirts/0")]
    [InlineData("Male/Face/Default")]
    public void An_item_hangs_on_the_bones_and_gets_simpler_with_distance(string path)
    {
        var part = Assets.Load<CharacterCustomizationPart>("Visuals/" + path)!;
        var mesh = part.Mesh!;
        Assert.Equal(part.MaterialDatas.Count, mesh.Triangles.Length);
        // The dot product with One adds up the four weights. With a sum other than 1, a corner
        // would be drawn towards or away from the origin as the bones move.
        Assert.All(mesh.Bones, static corner => Assert.Equal(1, Vector4.Dot(corner.Weights, Vector4.One), 0.01f));
        Assert.All(mesh.Bones, corner => Assert.True(corner.Bones.X < mesh.BindPoses.Length));
        // The sort is stable, so levels with equal counts pass in the order they have; a later
        // level with more triangles fails.
        Assert.Equal(part.Levels.OrderByDescending(static level => level.Mesh!.TriangleCount), part.Levels);
        // The first level must already save more than half: for a mesh of 1000 triangles it may
        // have 499 at most.
        Assert.True(part.Levels[0].Mesh!.TriangleCount < mesh.TriangleCount / 2);
        Assert.Null(Assets.Load<CharacterCustomizationPart>("Visuals/Male/Body/Shirt/999"));
    }

    [Theory]
    [InlineData("Male/Face/African/2")]
    [InlineData("Female/Face/Latin/0")]
    public void No_skin_covers_the_brows_of_a_face_that_is_seen_from_afar(string path)
    {
        foreach (var face in Assets.Load<CharacterCustomizationPart>("Visuals/" + path)!.Levels.Select(static level => level.Mesh!))
        {
            // A triangle is a brow only if all three corners are; one with mixed corners counts as
            // skin.
            var triangles = face.Triangles.SelectMany(static list => list.Chunk(3)).ToLookup(three => three.All(IsBrow));
            var seen = triangles[true].Where(three => Turn(At(three[0]), At(three[1]), At(three[2])) > 0).ToArray();
            // Without this, a face that had lost its brows would pass, as the next check holds for
            // an empty list.
            Assert.NotEmpty(seen);
            Assert.All(seen, three => Assert.DoesNotContain(triangles[false], skin => Covers(skin, (At(three[0]) + At(three[1]) + At(three[2])) / 3)));

            Vector3 At(int corner) => face.Positions[corner];

            // Only brows are dyed with the fourth colour alone.
            bool IsBrow(int corner) => face.Colors[corner] is { R: 0, G: 0, B: 0 };

            bool Covers(int[] skin, Vector3 place)
            {
                var (a, b, c) = (At(skin[0]), At(skin[1]), At(skin[2]));
                // Each value is twice the area of the part opposite one corner, and so that
                // corner's weight at the place. A negative one means that the place is outside or
                // the skin faces away.
                var (u, v, w) = (Turn(b, c, place), Turn(c, a, place), Turn(a, b, place));
                // A sum above 0 rules out flat triangles and a division by zero. Weights 1, 1, 2
                // with depths 0, 0, 0.1 give 0.05, and the skin covers the place if that is nearer
                // the viewer, at a greater Z.
                return u >= 0 && v >= 0 && w >= 0 && u + v + w > 0 && (u * a.Z + v * b.Z + w * c.Z) / (u + v + w) > place.Z;
            }
        }

        // Twice the triangle's area as seen from the front; above 0 when it faces the viewer.
        static float Turn(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y);
    }

    [Theory]
    [InlineData("Female/Pants/Skirts/0", "Female/Body/Shirt/0", 0.88f)]
    [InlineData("Male/Face/Default", "Male/Hair/Mask/0", 1.58f)]
    public void A_covered_garment_moves_with_the_one_over_it(string below, string above, float hem)
    {
        const float Near = 0.02f, Apart = 0.3f;
        var (inner, outer) = (MeshOf(below), MeshOf(above));
        var covered = 0;
        for (var corner = 0; corner < inner.Positions.Length; corner++)
        {
            var at = inner.Positions[corner];
            // Corners below the hem are not compared, nor are those whose first bone belongs to an
            // eye.
            if (at.Y < hem || BoneTree.IsOfEye((int)inner.Bones[corner].Bones.X)) continue;
            var over = Enumerable.Range(0, outer.Positions.Length).MinBy(other => Vector3.DistanceSquared(outer.Positions[other], at));
            if (Vector3.Distance(outer.Positions[over], at) > Near) continue;
            covered++;
            var (own, its) = (Shares(inner.Bones[corner]), Shares(outer.Bones[over]));
            // Shares of 0.6 and 0.4 against 0.5 and 0.5 on the same two bones differ by 0.2 and
            // pass; garments on wholly different bones differ by 2.
            var apart = own.Zip(its, static (a, b) => MathF.Abs(a - b)).Sum();
            Assert.True(apart < Apart, $"At {at} {below} hangs on other bones than {above}: {apart:0.00}.");
        }
        // Enough corners must really have been compared, or garments that lie nowhere near each
        // other would pass.
        Assert.True(covered > 100);

        static Mesh MeshOf(string path) => Assets.Load<CharacterCustomizationPart>("Visuals/" + path)!.Mesh!;

        static float[] Shares(BoneWeights corner)
        {
            var shares = new float[BoneTree.Count];
            // Adding, not assigning, keeps the full share when a bone fills more than one of the
            // four slots. One entry for each bone makes corners comparable whatever the order of
            // their slots.
            for (var i = 0; i < 4; i++) shares[(int)corner.Bones[i]] += corner.Weights[i];
            return shares;
        }
    }

    [Theory]
    [InlineData(nameof(Gait.Walk))]
    [InlineData(nameof(Gait.Run))]
    public void A_foot_stays_where_it_steps(string name)
    {
        var gait = name == nameof(Gait.Walk) ? Gait.Walk : Gait.Run;
        // While it is on the ground it goes back as fast as the body goes forwards.
        var start = gait.Foot(0).Place.Z;
        // Speed times Length times phase is how far the body has gone. If that is 0.3 m, the foot
        // must be 0.3 m further back than at the start, within 2 mm.
        for (var phase = 0f; phase < gait.Stand; phase += 0.05f)
            Assert.Equal(start, gait.Foot(phase).Place.Z + gait.Speed * gait.Length * phase, 0.002f);
    }
}
