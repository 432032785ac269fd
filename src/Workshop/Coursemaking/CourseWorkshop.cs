using System.Collections.Concurrent;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Where the courses of the skills test come from: one file each, "Skilltest_" and its number.</summary>
internal static class CourseWorkshop
{
    private const string Prefix = "Skilltest_";

    private static readonly ConcurrentDictionary<string, CourseModel> Made = [];

    /// <summary>By their numbers.</summary>
    public static IReadOnlyList<string> Courses { get; } =
        [.. Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "courses"), Prefix + "*.json").Select(static file => Path.GetFileNameWithoutExtension(file))
            .OrderBy(static name => int.Parse(name[Prefix.Length..], System.Globalization.CultureInfo.InvariantCulture))];

    /// <summary>The course as it stands on a map, which lends it its light.</summary>
    public static CourseModel Get(string name, string map) =>
        Made.GetOrAdd(name, static (name, map) => CourseBuilder.Build(CourseDesign.Read(name), MapWorkshop.Design(map)), map);

    /// <summary>The file for something that follows from a course and the map around it.</summary>
    internal static string PathOf(string name, string map, string ending) =>
        MadeThings.PathOf("maps", name, Text("courses", name) + Text("maps", map), ending);

    private static string Text(string folder, string name) => File.ReadAllText(Path.Combine(ContentFolder.Path, folder, name + ".json"));
}
