/*
 * Places a rival at set distances from the player's car and checks that he vanishes when he blocks
 * the view, yet stays whole for the photo camera. Stand holds him there frame by frame, and Seen
 * lists what is still drawn in his place.
 */
using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The player behind his car, and a rival who comes too near.</summary>
public sealed class ClearSightTests : TrainingGame
{
    private const double Frame = 1 / 30.0;

    [Fact]
    public void A_rival_who_hides_the_players_car_fades_completely_except_in_photographs()
    {
        var (own, rival) = Race();
        // He will stand half a metre from the player's car, where colliding hulls would push the
        // two apart.
        foreach (var hull in rival.Object.GetInChildren<Collider>()) hull.Enabled = false;

        foreach (var (x, z, hides) in new[] { (0f, -5.5f, true), (0.4f, -0.5f, true), (2.6f, -1, false), (0, 6, false), (0, -14, false) })
        {
            Stand(x, z, 0.6);
            Assert.True(rival.Presence == (hides ? 0 : 1), $"Of a rival {x} m aside and {z} m ahead one sees {rival.Presence:P0}.");
        }
        // Checked while the rival is in full view, so that the empty list below cannot come from a
        // filter that finds nothing.
        Assert.True(Seen().Length > 9, "A car consists of more: " + string.Join(", ", Seen()));
        Stand(0, -5.5f, 0.6);
        Assert.Empty(Seen());

        // The flying camera, which takes the photographs.
        Tarvo_Camera.Instance!.ChangeCamera(5);
        Stand(0, -5.5f, 0.6);
        Assert.Equal(1, rival.Presence);
        Assert.All(rival.Object.GetInChildren<MeshRenderer>(hidden: true), static part => Assert.Equal(1, part.Presence));

        // What is drawn in the rival's place, without parts of the map.
        string[] Seen()
        {
            var room = new Bounds(rival.TriggerSize / -2, rival.TriggerSize / 2);
            return [.. Scenes.All<MeshRenderer>().Where(part => part is { Presence: > 0, Mesh: not null, Shadows: not Shadows.Only }
                && part.WorldBounds.Size.Length() < 7 && room.Contains(rival.Transform.PointToLocal(part.WorldBounds.Center)))
                .Select(static part => part.Object.Name)];
        }

        void Stand(float x, float z, double seconds)
        {
            for (var time = 0.0; time < seconds; time += Frame)
            {
                // Placed anew before each of about 18 frames in 0.6 s, since the player's car may
                // move.
                rival.Rigidbody.Place(own.Transform.PointToWorld(new Vector3(x, 0, z)), own.Transform.Rotation);
                Loop.Advance(Frame);
            }
        }
    }
}
