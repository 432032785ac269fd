using System.Reflection;
using System.Text.Json;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Photos;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

/// <summary>
/// What designers put onto a map that stands in the scene: each file of content/world/MAP holds the things of one bundle. A fault in one of them is
/// told with its name, and only this thing is missing.
/// </summary>
internal sealed partial class MapWorld
{
    private const string NamesFile = "places.json";

    private static readonly Lazy<Dictionary<string, Type>> Kinds = new(static () => AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => assembly.GetName().Name?.StartsWith("Orvo.", StringComparison.Ordinal) == true)
        .SelectMany(static assembly => assembly.GetTypes()).Where(static type => type.IsDefined(typeof(OnMapsAttribute), inherit: false))
        .ToDictionary(static type => type.GetCustomAttribute<OnMapsAttribute>()!.Kind));

    private readonly RoadNet net;
    private readonly Dictionary<string, string> names;
    private readonly PlaceFinder finder;
    private readonly JsonSerializerOptions format;
    /// <summary>What is being read, as its faults are told.</summary>
    private string reading = "";
    /// <summary>How many things have been read. Their view ids follow from it, so all games have to read them in the same order.</summary>
    private int count;

    public MapWorld(string map, RoadNet net)
    {
        this.net = net;
        names = NamesOf(map);
        finder = new PlaceFinder(MapWorkshop.Design(map), net, names);
        format = PlaceWords.Format(this);
        foreach (var file in BundlesOf(map)) ReadBundle(file);
    }

    /// <summary>Holds a folder for each map.</summary>
    public static string Folder { get; set; } = Path.Combine(ContentFolder.Path, "world");

    public List<MapThing> Things { get; } = [];
    public List<string> Problems { get; } = [];

    /// <summary>The roads of a map, to be laid out on another thread; none where nobody has put anything yet.</summary>
    public static RoadNet? RoadsOf(string map) => BundlesOf(map).Any() ? new RoadNet(MapWorkshop.Design(map).Roads) : null;

    private static IEnumerable<string> BundlesOf(string map) => FoldersOf(map).Where(Directory.Exists).SelectMany(static folder =>
        Directory.EnumerateFiles(folder, "*.json").Where(static file => Path.GetFileName(file) != NamesFile).Order(StringComparer.Ordinal));

    /// <summary>What stands on a map stands on its variants as well, and has the same numbers there.</summary>
    private static IEnumerable<string> FoldersOf(string map) =>
        new[] { MapWorkshop.Design(map).VariantOf, map }.Where(static name => name.Length > 0).Select(static name => Path.Combine(Folder, name));

    /// <summary>Puts into the scene what stands in this kind of match.</summary>
    public void SetUp(MatchMap map, GameType match)
    {
        foreach (var problem in Problems) Log.Error(problem);
        foreach (var thing in Things)
        {
            if (!thing.GetType().GetCustomAttribute<OnMapsAttribute>()!.StandsIn(match)) continue;
            try
            {
                thing.Stand();
            }
            catch (Exception fault)
            {
                Log.Fault(fault, thing.Name);
            }
            if (thing.Start is not { } start) continue;
            map.TaskStarts[thing.Name] = new SceneObject("Start of " + thing.Name).Transform;
            map.TaskStarts[thing.Name].SetLocalPose(start.position, start.rotation);
        }
        PlayCommands.Add("go", Go);
        PlayCommands.Add("look", LookCommand.Look);
    }

    /// <summary>Puts the player's car somewhere, or his drone while that flies.</summary>
    private async Task Go(PlayCommand command)
    {
        if (await command.Need(static () => Tarvo_SceneManager.Instance.activePlayerVehicle.Alive(), "car") is not { } car) return;
        try
        {
            var place = finder.Find(command.Text(0))[0];
            if (PhotoMode.Instance is { IsFlying: true }) StartCam.Instance!.droneCam.Transform.Position = place.position;
            else car.Respawn(new Transformation(place.position, place.rotation));
        }
        catch (InvalidDataException fault)
        {
            command.Fail(fault.Message);
        }
    }

    /// <summary>Reads a thing as its kind wants it.</summary>
    internal MapThing Read(JsonElement design)
    {
        var kind = design.TryGetProperty("kind", out var word) ? word.GetString()! : "";
        if (!Kinds.Value.TryGetValue(kind, out var type)) throw new JsonException($"there is no kind \"{kind}\"");
        foreach (var setting in design.EnumerateObject())
            if (type.GetMember(setting.Name, BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase).Length == 0)
                throw new JsonException($"a {kind} has no \"{setting.Name}\"");
        var viewId = SceneViews.OfDesign(count++);
        var thing = (MapThing)design.Deserialize(type, format)!;
        thing.ViewId = viewId;
        return thing;
    }

    private static Dictionary<string, string> NamesOf(string map)
    {
        var names = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var file in FoldersOf(map).Select(static folder => Path.Combine(folder, NamesFile)).Where(File.Exists))
            foreach (var (name, words) in (Dictionary<string, string>)DataFile.Read(file, typeof(Dictionary<string, string>))!) names[name] = words;
        return names;
    }

    private void ReadBundle(string file)
    {
        var bundle = reading = Path.GetFileNameWithoutExtension(file);
        foreach (var (index, design) in (Try(() => (JsonElement[])DataFile.Read(file, typeof(JsonElement[]))!) ?? []).Index())
        {
            reading = $"{bundle}: {(design.TryGetProperty("name", out var name) ? name : $"number {index + 1}")}";
            var problems = Problems.Count;
            try
            {
                var thing = Read(design);
                if (thing.Name.Length > 0 && Things.Exists(other => other.Name == thing.Name)) Note("there are two of that name");
                if (Problems.Count == problems) Things.Add(thing);
            }
            catch (JsonException fault)
            {
                Note(fault.Message);
            }
        }
    }

    private void Note(string problem) => Problems.Add($"{reading}: {problem}");
}
