using Orvo.Contract;

namespace Orvo.Places;

/// <summary>What the command line can ask of a scene in which one drives: "--scene Detroit --race 0 --watch".</summary>
public static class DriveOptions
{
    public static readonly Option<string?> Time = new("time", "NAME", null, "noon, dusk or night; by itself the map's own time");
    public static readonly Option<int> Race = new("race", "[N]", 0, "drive this route or course of the map");
    public static readonly Option<GameType> Mode = new("mode", "NAME", GameType.Race, "what is played there: Drift, Bomb, SkillsTest ...");
    public static readonly Option<string?> Task = new("task", "NAME", null, "roam to this task or activity");
    public static readonly Option<string> Training = new("training", "[free]", "", "drive the newcomer's first race, or roam with him before it");
    public static readonly Option<int> Start = new("start", "N", 0, "begin at this start place");
    public static readonly Option<int?> Laps = new("laps", "N", null, "drive so many laps");
    public static readonly Option<int?> Seconds = new("seconds", "N", null, "end matches and tasks after this time");
    public static readonly Option<int> Watch = new("watch", "[N]", 0, "let the game drive; where there is no match, along this route");
    public static readonly Option<float> Grip = new("grip", "N", 8, "how daringly it drives");
    public static readonly Option<bool> Weave = new("weave", "", false, "it slides all the way");
    public static readonly Option<int> Party = new("party", "N", 1, "it waits until so many players are there");
    public static readonly Option<bool> All = new("all", "", false, "it goes on to all activities that follow by name");
    public static readonly Option<bool> Record = new("record", "", false, "keep the drive for bots that turn up ahead of a newcomer");
    public static readonly Option<string> Places = new("places", "NAME,NAME", "", "what the scene Rehearsal prepares");
}
