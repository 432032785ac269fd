using Orvo.Game.Car.Looks;

namespace Orvo.Tests.Game.Car;

public sealed class SignPlacesTests
{
    /// <summary>Each sign is seen whole and can be pressed, even when its part lies close to others or beyond the picture's edge.</summary>
    [Fact]
    public void Signs_lie_on_their_parts_or_close_by_and_never_upon_each_other()
    {
        const float Size = 40;
        var (low, high) = (new Vector2(30), new Vector2(600, 300));
        Vector2[] parts = [new(300, 100), new(300, 100), new(310, 290), new(320, 340), new(300, 350), new(-20, 100), new(45, 110), new(305, 285), new(312, 310)];
        var placed = new List<Vector2>();
        foreach (var part in parts)
        {
            var place = SignPlaces.Find(part, placed.ToArray(), Size, low, high);
            Assert.Equal(Vector2.Clamp(place, low, high), place);
            Assert.All(placed, other => Assert.True(Vector2.Distance(place, other) > Size - 0.1f));
            Assert.True(Vector2.Distance(place, Vector2.Clamp(part, low, high)) < 2 * Size);
            placed.Add(place);
        }
        Assert.Equal(parts[0], placed[0]);
    }
}
