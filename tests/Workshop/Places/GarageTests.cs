using Orvo.Engine.Graphics;
using Orvo.Game.Base;
using Orvo.Places.Halls;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

public class GarageTests
{
    [Fact]
    public void Every_car_has_words_for_its_kind_and_its_drive()
    {
        var texts = LocalizationService.Instance;
        Assert.All(CarWorkshop.Cars.SelectMany(car => new[] { $"carKind_{car.Id}", $"drive{car.Drive}" }), key => Assert.True(texts.HasKey(key), key));
    }

    /// <summary>The light on a wall is kept at the corners of its faces: where two faces share an edge but not its corners, a dark line would show.</summary>
    [Fact]
    public void A_wall_is_split_into_small_faces_without_a_gap()
    {
        var wall = RoomLight.Split(Shapes.Box(new Vector3(7, 3, 0.4f)), 1.2f);

        var (area, edges) = (0f, new Dictionary<(int, int), int>());
        for (var i = 0; i < wall.Triangles[0].Length; i += 3)
        {
            var face = wall.Triangles[0][i..(i + 3)];
            area += Vector3.Cross(wall.Positions[face[1]] - wall.Positions[face[0]], wall.Positions[face[2]] - wall.Positions[face[0]]).Length() / 2;
            for (var corner = 0; corner < 3; corner++)
            {
                var (from, to) = (face[corner], face[(corner + 1) % 3]);
                Assert.True(Vector3.Distance(wall.Positions[from], wall.Positions[to]) <= 1.2f);
                edges[(Math.Min(from, to), Math.Max(from, to))] = edges.GetValueOrDefault((Math.Min(from, to), Math.Max(from, to))) + 1;
            }
        }
        Assert.Equal(2 * (7 * 3 + 7 * 0.4f + 3 * 0.4f), area, 0.01f);
        // Inside a side of the box every edge belongs to two faces; only its rim is open.
        Assert.All(edges.Where(edge => edge.Value == 1), edge => Assert.True(OnRim(wall.Positions[edge.Key.Item1]) && OnRim(wall.Positions[edge.Key.Item2])));

        static bool OnRim(Vector3 place) =>
            (MathF.Abs(place.X) > 3.49f ? 1 : 0) + (MathF.Abs(place.Y) > 1.49f ? 1 : 0) + (MathF.Abs(place.Z) > 0.19f ? 1 : 0) >= 2;
    }
}
