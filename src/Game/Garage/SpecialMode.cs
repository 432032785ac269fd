using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

/// <summary>Makes the small picture that invites to the seasonal event.</summary>
public interface IEventPreview
{
    Component MakePreview();
}

/// <summary>While a seasonal event runs, the player's money glows in its colour, and the main screen may show an invitation to it.</summary>
public sealed class SpecialMode : Component
{
    private const string PreviewTest = "EventPreview";

    private IReadOnlyList<Component> previewParents = [];

    // The preview is destroyed with the main screen, which is made anew for each language. Another one is then made.
    private Component? preview;

    public static SpecialMode? Instance => Current<SpecialMode>.It;

    /// <summary>The glow behind the player's money.</summary>
    public Image specialBG { get; set; } = null!;

    public bool IsSpecial { get; private set; }

    /// <summary>Places on the main screen where the invitation may hang; an experiment chooses among them.</summary>
    public void SetInvitationPlaces(IReadOnlyList<Component> places)
    {
        previewParents = places;
        СheckSpecialGameEvent();
    }

    /// <summary>Shows or hides the event as the server's rules say. The first letter of the name is a Cyrillic one: a search with a Latin C doesn't find it.</summary>
    public void СheckSpecialGameEvent()
    {
        if (!Identity.Now.IsLoaded) return;
        var rules = ServerRules.Now;
        Log.Info($"Event: {rules.SpecialEvent}, {PlayfabController.specialGameEvent} - {rules.SpecialEventEnd:u}");
        if (PlayfabController.specialGameEvent) ActivateSpecialEvent();
        else DeactivateSpecialEvent();
    }

    public void ActivateSpecialEvent()
    {
        Show(true);
        // Group 0 sees no invitation, and neither does a group that has no place.
        var place = previewParents.ElementAtOrDefault(ABTestManager.Now.GetABTestStatus(PreviewTest) - 1);
        preview = preview.Alive() ?? (place is null ? null : Current<IEventPreview>.It?.MakePreview());
        if (place is not null) preview?.Transform.SetParent(place.Transform, keepWorld: false);
        preview?.Object.Active = place is not null;
    }

    public void DeactivateSpecialEvent()
    {
        Show(false);
        preview.Alive()?.Object.Active = false;
    }

    protected override void OnWake()
    {
        Current<SpecialMode>.It = this;
        Identity.Loaded.RefreshWhileShown(this, СheckSpecialGameEvent);
        ServerRules.SpecialEventEnded.RefreshWhileShown(this, СheckSpecialGameEvent);
    }

    private void Show(bool isSpecial)
    {
        if (isSpecial && !IsSpecial) specialBG.FadeIn();
        else if (!isSpecial) specialBG.Object.Active = false;
        IsSpecial = isSpecial;
    }
}
