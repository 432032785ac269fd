using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>One piece of news: a picture with a headline and a text.</summary>
/// <param name="Title">A text key.</param>
/// <param name="Text">A text key.</param>
public record UpdateLogNews(string Title, string Text);

/// <summary>Tells what is new in this version, page by page.</summary>
public partial class UpdateLogController : Component
{
    private const float AppearSeconds = 0.5f;
    private const float DriftSeconds = 10;
    private const string PicturePath = "UpdateLog/page{0}";

    private readonly List<Tween> tweens = [];
    private int currentPage;

    /// <summary>Sent when the player leaves the news.</summary>
    public event Action? OnClosed;

    public int CurrentPage => currentPage;

    public void ShowUpdateLog()
    {
        letsgoGO.Object.Active = farewell.Object.Active = false;
        nextPageButtonGO.Object.Active = true;
        pageContainer.Object.Active = true;
        foreach (var page in updatePages) page.Object.Active = false;
        Show(0);
    }

    /// <summary>After the last page the news make way for the button that ends them.</summary>
    public void NextPage()
    {
        if (currentPage + 1 < updatePages.Length)
        {
            Show(currentPage + 1);
            return;
        }
        StopTweens();
        pageContainer.Object.Active = nextPageButtonGO.Object.Active = previousPageButtonGO.Object.Active = false;
        farewellPicture.Sprite = updatePages[currentPage].BackgroundImage.Sprite;
        letsgoGO.Object.Active = farewell.Object.Active = true;
    }

    public void PreviousPage()
    {
        if (currentPage > 0) Show(currentPage - 1);
    }

    protected override void OnDisabled()
    {
        for (var i = 0; i < updatePages.Length; i++)
        {
            updatePages[i].ClearBackgroundImage();
            Assets.Unload(string.Format(PicturePath, i));
        }
        farewellPicture.Sprite = null;
        OnClosed?.Invoke();
    }

    private void Show(int index)
    {
        StopTweens();
        updatePages[currentPage].Object.Active = false;
        currentPage = index;
        var page = updatePages[index];
        page.SetBackgroundImage(string.Format(PicturePath, index)).ByItself();
        page.Object.Active = true;
        page.Transform.ToLast();
        for (var i = 0; i < pageMarks.Length; i++) pageMarks[i].Color = i <= index ? Theme.Accent : Theme.Line;
        previousPageButtonGO.Object.Active = index > 0;

        // The headline comes in quickly and then drifts on, hardly to be noticed.
        var (title, text) = (page.Title.Rect, page.Text.Rect);
        page.Group.Alpha = 0;
        tweens.Add(page.Group.FadeTo(1, AppearSeconds));
        tweens.Add(Move(title, 50, 25, AppearSeconds));
        tweens.Add(Move(title, 25, 0, DriftSeconds).After(AppearSeconds));
        tweens.Add(Move(text, 50, 0, AppearSeconds));

        Tween Move(Rect rect, float from, float to, float seconds)
        {
            var home = UpdateLogPage.TextLeft;
            return Tween.Run(seconds, t => rect.Position = rect.Position with { X = home + Maths.Lerp(from, to, t) }, rect).InRealTime();
        }
    }

    private void StopTweens()
    {
        foreach (var tween in tweens) tween.Stop();
        tweens.Clear();
    }
}

public class UpdateLogPage : Component
{
    internal const float TextLeft = 120;
    internal Image BackgroundImage { get; set; } = null!;
    internal Label Title { get; set; } = null!;
    internal Label Text { get; set; } = null!;
    internal Group Group { get; set; } = null!;

    /// <summary>The page opens at once, and its picture comes when it is there.</summary>
    public async Task SetBackgroundImage(string path)
    {
        var picture = await Assets.LoadAsync<Sprite>(path);
        if (!IsDestroyed && Object.ActiveInTree) BackgroundImage.Sprite = picture;
    }

    public void ClearBackgroundImage() => BackgroundImage.Sprite = null;
}
