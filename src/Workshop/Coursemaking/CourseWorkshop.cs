using System.Collections.Concurrent;
using System.Globalization;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Where the courses of the skills test come from: one file each, named after the map over which they hang, and numbered.</summary>
internal static class CourseWorkshop
{
    public const string Map = "Skilltest";

    private static readonly ConcurrentDictionary<string, CourseModel> Made = [];

    /// <summary>The courses' names, by number.</summary>
    public static IReadOnlyList<string> Courses { get; } =
        [.. Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "courses"), NameOf("*") + ".json")
            .Select(static file => Path.GetFileNameWithoutExtension(file))
            .OrderBy(static name => int.Parse(name[NameOf("").Length..], CultureInfo.InvariantCulture))];

    public static CourseModel Get(string name) => Made.GetOrAdd(name, static name => CourseBuilder.Build(CourseDesign.Read(name), MapWorkshop.Design(Map)));

    private static string NameOf(string number) => $"{Map}_{number}";
}
