using System.Text.Json;
using Orvo.Game.Data;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>A film about the game.</summary>
/// <param name="Picture">The address of its picture.</param>
public sealed record YoutubeVideo(string Id, string Title, string Channel, string Picture);

/// <summary>Asks a video service for a list of films, by the addresses and the key in the settings.</summary>
public sealed class VideoList(HttpClient http)
{
    /// <summary>Whether a service is set.</summary>
    public static bool IsOffered => OrvoSettings.Instance.videoDataAddress.Length > 0;

    public async Task<List<YoutubeVideo>> GetPlaylistItems(string playlistId, int maxResults, CancellationToken end = default)
    {
        var address = $"{OrvoSettings.Instance.videoDataAddress}/playlistItems?playlistId={Uri.EscapeDataString(playlistId)}&maxResults={maxResults}" +
            $"&part=snippet%2CcontentDetails&key={Uri.EscapeDataString(OrvoSettings.apiKey)}";
        using var answer = JsonDocument.Parse(await http.GetStringAsync(address, end));
        return Find(answer.RootElement, "items") is { ValueKind: JsonValueKind.Array } items
            ? [.. items.EnumerateArray().Select(Read).OfType<YoutubeVideo>()]
            : [];
    }

    /// <summary>None when it can't be read.</summary>
    public async Task<Sprite?> GetPicture(YoutubeVideo video, CancellationToken end = default)
    {
        if (!Uri.TryCreate(video.Picture, UriKind.Absolute, out var address) || address.Scheme != Uri.UriSchemeHttps) return null;
        return Pictures.Decode(await http.GetByteArrayAsync(address, end)) is { } picture ? new Sprite(picture) : null;
    }

    private static YoutubeVideo? Read(JsonElement item)
    {
        var snippet = Find(item, "snippet");
        return Find(snippet, "resourceId", "videoId") is { ValueKind: JsonValueKind.String } id
            ? new YoutubeVideo(id.GetString()!, $"{Find(snippet, "title")}", $"{Find(snippet, "channelTitle")}",
                $"{Find(snippet, "thumbnails", "high", "url")}")
            : null;
    }

    private static JsonElement? Find(JsonElement? from, params ReadOnlySpan<string> path)
    {
        foreach (var name in path) from = from is { ValueKind: JsonValueKind.Object } part && part.TryGetProperty(name, out var inner) ? inner : null;
        return from;
    }
}
