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
        Assert.All(mesh.Bones, static corner => Assert.Equal(1, Vector4.Dot(corner.Weights, Vector4.One), 0.01f));
        Assert.All(mesh.Bones, corner => Assert.True(corner.Bones.X < mesh.BindPoses.Length));
        Assert.Equal(part.Levels.OrderByDescending(static level => level.Mesh!.TriangleCount), part.Levels);
        Assert.True(part.Levels[0].Mesh!.TriangleCount < mesh.TriangleCount / 2);
        Assert.Null(Assets.Load<CharacterCustomizationPart>("Visuals/Male/Body/Shirt/999"));
    }

    [Theory]
    [InlineData(nameof(Gait.Walk))]
    [InlineData(nameof(Gait.Run))]
    public void A_foot_stays_where_it_steps(string name)
    {
        var gait = name == nameof(Gait.Walk) ? Gait.Walk : Gait.Run;
        // While it is on the ground it goes back as fast as the body goes forwards.
        var start = gait.Foot(0).Place.Z;
        for (var phase = 0f; phase < gait.Stand; phase += 0.05f)
            Assert.Equal(start, gait.Foot(phase).Place.Z + gait.Speed * gait.Length * phase, 0.002f);
    }
}
