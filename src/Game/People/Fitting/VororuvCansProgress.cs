using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.People.Fitting;

/// <summary>Which of the hidden cans this player has found, and the look that stays out of his wardrobe until he has them all.</summary>
public static class VororuvCansProgress
{
    static VororuvCansProgress() => Loop.Restarted += static () => SceneCanIds = [];

    /// <summary>All cans of the place where the player is, found or not.</summary>
    public static IReadOnlyList<string> SceneCanIds { get; set; } = [];

    public static bool IsSetUnlocked => Store.Main.GetBool(UnlockedKey) || IsSetCollected;

    private static string CollectedKey => Identity.Own("VororuvCansCollected");
    private static string UnlockedKey => Identity.Own("VororuvCansSetUnlocked");
    private static VororuvCansConfig Config => OrvoSettings.Instance.VororuvCansConfig;
    private static List<string> Collected => Store.Main.Get<List<string>>(CollectedKey) ?? [];
    private static OrvoDatabase.SkinPreset? Preset =>
        OrvoDatabase.Instance.GetSkinPresetsForType(Config.unlockSkinType).ElementAtOrDefault(Config.unlockPresetId);

    /// <summary>The player owns every part of the hidden look, however he came by them.</summary>
    private static bool IsSetCollected => Wardrobe.Now.Owned is not null && Preset is { } preset
        && preset.CharacterParts.All(static part => part.group == SkinPartGroup.Default || Wardrobe.Now.Owns(Config.unlockSkinType, part.group, part.id));

    public static bool IsCollected(string id) => Collected.Contains(id);

    public static void Collect(string id)
    {
        var collected = Collected;
        if (id.Length == 0 || collected.Contains(id)) return;
        collected.Add(id);
        Store.Main.Set(CollectedKey, collected);
        Store.Main.Save();
        var count = SceneCanIds.Count(collected.Contains);
        if (SceneCanIds.Count > 0 && count == SceneCanIds.Count)
        {
            UnlockSet().ByItself();
            Tell("cansComplete", Config.completeNotificationDuration, withFlash: true);
        }
        else if (count < 2)
        {
            Tell("cansFirst", Config.firstPickupNotificationDuration);
        }
        else
        {
            Tell("cansProgress", Config.progressNotificationDuration, $" {count}/{SceneCanIds.Count}");
        }
    }

    /// <summary>Gives the hidden look to a player who has found all cans, but did not receive it because the server could not be reached.</summary>
    public static Task Claim() => Store.Main.GetBool(UnlockedKey) && !IsSetCollected ? UnlockSet() : Task.CompletedTask;

    /// <summary>Whether an item belongs to the hidden look, and the player neither owns it nor has found all cans.</summary>
    public static bool IsSkinPartLocked(SkinType skin, SkinPartGroup group, int id) => group != SkinPartGroup.Default && skin == Config.unlockSkinType
        && Preset is { } preset && preset.CharacterParts.Any(part => part.group == group && part.id == id)
        && !IsSetUnlocked && !Wardrobe.Now.Owns(skin, group, id);

    private static async Task UnlockSet()
    {
        Store.Main.Set(UnlockedKey, true);
        Store.Main.Save();
        // A player who is not signed in gets the look at his next visit: see Claim.
        if (Preset is not { } preset || Current<IBackendSession>.It is not { IsSignedIn: true }) return;
        if (await ServerApi.EventPass.GrantRazaruSet() is not { Success: true, Data: var granted }) return;
        foreach (var item in granted) Wardrobe.Now.Add(item);
        Wardrobe.Now.SetCharacterPreset(Config.unlockSkinType, preset);
    }

    private static void Tell(string key, float seconds, string more = "", bool withFlash = false) =>
        UIObject.instance?.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey(key) + more, seconds, Icon.Gift, withFlash);
}
