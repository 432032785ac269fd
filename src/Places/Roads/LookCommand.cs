using System.Globalization;
using Orvo.Game.Widgets;

namespace Orvo.Places.Roads;

/// <summary>
/// Shows a play script the match from elsewhere, without its screen: "look "x,y,z>x,y,z"" from one place at another, "look NAME 12 3 90" at a thing, from 12 m
/// away and 3 m above, 90 degrees round it; a fifth word is the lens, in degrees. "look" alone gives the player his view back.
/// </summary>
internal static class LookCommand
{
    private const string Name = "Onlooker";

    public static void Look(PlayCommand command)
    {
        Scenes.Find(Name, hidden: false)?.Destroy();
        if (command.Count == 0) return;
        Vector3 eye, goal;
        if (command.Text(0).Split('>', ',') is [var x, var y, var z, var toX, var toY, var toZ])
            (eye, goal) = (new Vector3(Number(x), Number(y), Number(z)), new Vector3(Number(toX), Number(toY), Number(toZ)));
        else if (Scenes.Find(command.Text(0), hidden: true) is { } thing)
        {
            goal = thing.Transform.Position;
            eye = goal + Vector3.Transform(Vector3.UnitZ * command.Number(1), thing.Transform.Rotation * Maths.FromAngles(0, command.Number(3), 0)) + Vector3.UnitY * command.Number(2);
            goal.Y += Math.Min(command.Number(2), 1);
        }
        else
        {
            command.Fail("there is nothing of that name");
            return;
        }
        var lens = command.Count > 4 ? command.Number(4) : 60;
        new SceneObject(Name).Add<VirtualCamera>(view => (view.Priority, view.Far, view.FieldOfView, view.BlendTime) = (100, 1500, lens, 0)).LiesOverRoad(leavesKeys: true).Transform
            .SetPose(eye, Maths.LookRotation(goal - eye));
    }

    private static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"\"{word}\" is no number");
}
