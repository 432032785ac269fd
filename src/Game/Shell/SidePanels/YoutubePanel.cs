using System.Text.Json;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>Films about the game, in the player's language where there are some. A press opens one in the browser.</summary>
public sealed class YoutubePanel : Component
{
    private const int Columns = 3;
    private const float CardWidth = 500;

    private readonly VideoList service = new(new HttpClient { Timeout = TimeSpan.FromSeconds(15) });
    private Flow content = null!;
    private Component loadingBar = null!;
    private Component nothing = null!;

    public static YoutubePanel Make()
    {
        var made = New<YoutubePanel>("videos").Fill();
        return made.Holds(
            Scroll(made.content = Grid(Columns, CardWidth, 400, 24)).Fill(),
            made.loadingBar = Spinner().Pin(Place.Middle).Hidden(),
            made.nothing = Text(color: Theme.Muted, align: Align.Middle).Says("noVideos").Pin(Place.Middle).Hidden());
    }

    protected override void OnEnabled() => Show().ByItself();

    private async Task Show()
    {
        content.Object.DestroyChildren();
        nothing.Object.Active = !VideoList.IsOffered;
        if (!VideoList.IsOffered) return;
        loadingBar.Object.Active = true;
        try
        {
            var settings = OrvoSettings.Instance;
            var isEnglish = LocalizationService.Instance.Localization == LocalizationService.DefaultLocalizationName;
            var playlist = isEnglish ? settings.idPlayListYoutubeEnglish : settings.idPlayListYoutubeRussian;
            var videos = await service.GetPlaylistItems(playlist, settings.maxResultsVideo, Destroyed);
            nothing.Object.Active = videos.Count == 0;
            foreach (var video in videos) content.Holds(Card(video));
        }
        catch (Exception problem) when (problem is HttpRequestException or JsonException or OperationCanceledException)
        {
            // Its text may hold the address, and with it the key.
            Log.Warn($"The list of videos can't be read: {problem.GetType().Name}.");
            if (!IsDestroyed) nothing.Object.Active = true;
        }
        finally
        {
            if (!IsDestroyed) loadingBar.Object.Active = false;
        }
    }

    private Button Card(YoutubeVideo video)
    {
        var picture = Picture(null, CardWidth - 24, 268, "videoThumb").With(static picture => (picture.Color, picture.Radius) = (Theme.Ink, 5));
        LoadThumbnail(video, picture).ByItself();
        return CardButton(() => App.OpenPage($"{OrvoSettings.Instance.videoWatchAddress}?v={Uri.EscapeDataString(video.Id)}"), "buttonYoutube", padding: 12)
            .Holds(picture, Caption(video.Title, Theme.Text, "nameVideo"), Caption(video.Channel, Theme.Muted, "authorVideo"));

        static Label Caption(string text, Color color, string name) =>
            Text(text.ToUpperInvariant(), Theme.Small, color, name: name).With(static line => (line.Plain, line.Overflow) = (true, Overflow.Dots));
    }

    private async Task LoadThumbnail(YoutubeVideo video, Image place)
    {
        try
        {
            if (await service.GetPicture(video, Destroyed) is not { } picture || place.IsDestroyed) return;
            // The service puts black bars over and under wide films.
            var height = Math.Min(picture.Height, picture.Width * 9 / 16);
            (place.Sprite, place.Color) = (picture with { Y = (picture.Height - height) / 2, Height = height }, Color.White);
        }
        catch (Exception problem) when (problem is HttpRequestException or OperationCanceledException)
        {
            Log.Info($"A video has no picture: {problem.GetType().Name}.");
        }
    }
}
