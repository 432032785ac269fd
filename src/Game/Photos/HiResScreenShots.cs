using System.Globalization;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Photos;

/// <summary>Takes photographs of one width, however large the window is, lays the game's sign over them and puts them into the player's album.</summary>
public sealed class HiResScreenShots : Component
{
    public const string Album = "Orvo";

    /// <summary>The sound of the shutter.</summary>
    public const string Click = "Interface/Photo";

    private const int Width = 3300, Quality = 100, SecondsBetween = 1;
    private const int Margin = 60;

    private bool isBusy;

    /// <summary>The folder that holds the album. A game that keeps its data elsewhere keeps its photographs there, too.</summary>
    public static string Pictures { get; set; } = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.Create);

    /// <summary>Sent when a photograph is taken.</summary>
    public event Action? Shot;

    public void TakeHiResShot() => StartRoutine(ShootAtEndOfFrame());

    /// <summary>The size of a photograph: always the same width, in the shape of the window.</summary>
    internal static (int Width, int Height) SizeFor(int width, int height) => (Width, (int)MathF.Round((float)Width / width * height));

    /// <summary>Lays the sign over the picture's upper left corner, as far as it fits.</summary>
    internal static void AddWatermark(Texture shot, Texture sign)
    {
        var (ink, paper) = (sign.Pixels!, shot.Pixels!);
        for (var y = 0; y < sign.Height && y + Margin < shot.Height; y++)
        {
            for (var x = 0; x < sign.Width && x + Margin < shot.Width; x++)
            {
                var (from, to) = ((y * sign.Width + x) * 4, ((y + Margin) * shot.Width + x + Margin) * 4);
                var alpha = ink[from + 3] / 255f;
                if (alpha <= 0.05f) continue;
                for (var part = 0; part < 4; part++)
                    paper[to + part] = (byte)MathF.Round(Maths.Lerp(paper[to + part], ink[from + part], alpha));
            }
        }
    }

    /// <summary>Whether the picture is dark below the sign, as at night or in halls. Then the sign is light.</summary>
    internal static bool IsDarkBelow(Texture shot, Texture sign)
    {
        // The mean light, of 255, below which a picture counts as dark.
        const int Dark = 110;
        long light = 0, count = 0;
        for (var y = Margin; y < Math.Min(shot.Height, Margin + sign.Height); y++)
        {
            for (var x = Margin; x < Math.Min(shot.Width, Margin + sign.Width); x++)
            {
                var at = (y * shot.Width + x) * 4;
                // Green looks brightest to the eye, and blue darkest.
                light += (2 * shot.Pixels![at] + 5 * shot.Pixels[at + 1] + shot.Pixels[at + 2]) / 8;
                count++;
            }
        }
        return light < Dark * count;
    }

    // Only at the end of a frame are the camera and the people in cars where the screen shows them.
    private IEnumerator ShootAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        if (!isBusy) TakeScreenshotRoutine().ByItself("A photograph");
    }

    private async Task TakeScreenshotRoutine()
    {
        if (Camera.Main is not { } camera) return;
        isBusy = true;
        try
        {
            var (width, height) = SizeFor(Screen.Width, Screen.Height);
            var picture = Renderer.Photograph(camera, width, height);
            Shot?.Invoke();
            var (dark, white) = (Assets.Load<Sprite>("watermark")?.Texture, Assets.Load<Sprite>("watermark_white")?.Texture);
            var file = await Task.Run(() =>
            {
                if ((dark is not null && IsDarkBelow(picture, dark) ? white : dark) is { } sign) AddWatermark(picture, sign);
                return Save(Engine.Graphics.Pictures.Encode(picture, jpeg: true, Quality));
            });
            Tell($"{Say("photoSaved")} {RichText.Escape(file)}");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Info($"A photograph could not be kept: {fault.Message}");
            Tell(Say("photoLost"));
        }
        finally
        {
            await Task.Delay(TimeSpan.FromSeconds(SecondsBetween), Engine.Streams.RealTime);
            isBusy = false;
        }
    }

    // Two photographs of the same second get different names.
    private static string Save(byte[] bytes)
    {
        var album = Path.Combine(Pictures, Album);
        Directory.CreateDirectory(album);
        var name = string.Create(CultureInfo.InvariantCulture, $"screen_{DateTime.Now:yyyy-MM-dd_HH-mm-ss}");
        for (var copy = 1; ; copy++)
        {
            var path = Path.Combine(album, copy == 1 ? $"{name}.jpg" : $"{name}_{copy}.jpg");
            if (File.Exists(path)) continue;
            File.WriteAllBytes(path, bytes);
            return path;
        }
    }

    // The player may be in another scene by now, so the overlays of the present one show the message.
    private static void Tell(string words) => AnimationManager.instance?.ShowPopUpMessage(words);

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
