using System.Text.Json.Nodes;
using Orvo.Contract;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// A face in a few numbers: content/people/faces.json. Where nothing else is said, 0 is the usual face, and -1 and 1 are clearly different ones.
/// </summary>
internal sealed record FaceDesign
{
    public float Wide { get; init; }
    public float Jaw { get; init; }
    /// <summary>How long the chin is.</summary>
    public float Chin { get; init; }
    public float Cheeks { get; init; }
    /// <summary>How far the bones over the eyes stand out.</summary>
    public float Brow { get; init; }
    public float NoseWide { get; init; }
    public float NoseLong { get; init; }
    /// <summary>How far the nose stands out.</summary>
    public float NoseHigh { get; init; }
    /// <summary>How wide the eyes are.</summary>
    public float Eyes { get; init; }
    public float EyeTilt { get; init; }
    public float EyeOpen { get; init; }
    /// <summary>How full the lips are.</summary>
    public float Lips { get; init; }
    /// <summary>How wide the mouth is.</summary>
    public float Mouth { get; init; }
    public float BrowThick { get; init; }
    public float BrowArch { get; init; }
    public float Lashes { get; init; }

    /// <summary>How much of their own colour the lips have, from 0 to 1.</summary>
    public float Rouge { get; init; }

    /// <summary>The shade of a shaved beard, from 0.</summary>
    public float Beard { get; init; }

    private static readonly Lazy<Dictionary<string, Dictionary<string, float>>> All =
        new(static () => PeopleFile.Read<Dictionary<string, Dictionary<string, float>>>("faces"));

    /// <summary>The faces of the catalogue: "European/0".</summary>
    public static IEnumerable<string> Names => All.Value.Keys.Where(static name => name.Contains('/'));

    /// <summary>The face of a body: the file's numbers for the body and for the face, added up. An unknown key gives the body's usual face.</summary>
    public static FaceDesign Read(SkinType type, string key)
    {
        var all = All.Value;
        var sum = new JsonObject();
        foreach (var (name, value) in all[type.ToString()].Concat(all.GetValueOrDefault(key) ?? [])) sum[name] = (float)(sum[name] ?? 0f) + value;
        return PeopleFile.Parse<FaceDesign>(sum.ToJsonString());
    }
}
