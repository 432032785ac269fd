/*
 * Changes how a clan presents itself: its visibility, region, description, name and emblem. The
 * public methods take the clan from OwnFor, which asks for the ChangeMetaData permission, then
 * write to the clans table and let the other members know. Customize handles several changes in
 * one request and leaves the name to Rename and the price of an emblem to PayForLook. The words in
 * clan_words have to match the name and tag in clans, so whatever changes either must also call
 * Index. Founding a clan uses the same checks and the same Index.
 */
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;

namespace Orvo.Server.Clans;

// What a clan says about itself.
internal sealed partial class Deed
{
    /// <summary>The ids of logos, backgrounds and colours are all below this.</summary>
    private const int MostLooks = 1000;
    private const int LongestRegion = 40;

    private static Refusal NameTaken => new(ErrorCode.INVALID_DISPLAY_NAME, "Another clan has this name.", "name");
    private static Refusal TagTaken => new(ErrorCode.INVALID_TAG, "Another clan has this tag.", "tag");

    public async Task ChangeVisibility(ClanVisibility visibility)
    {
        var clan = await OwnFor(RolePermission.ChangeMetaData);
        await connection.Run("UPDATE clans SET visibility = $2 WHERE id = $1", clan, (int)visibility);
        Tell(clan, SocialSignals.VisibilityChanged, new(clan, visibility), except: player);
    }

    public async Task ChangeRegion(string region)
    {
        var clan = await OwnFor(RolePermission.ChangeMetaData);
        CheckRegion(region);
        await connection.Run("UPDATE clans SET region = $2 WHERE id = $1", clan, region);
        Tell(clan, SocialSignals.RegionChanged, new(clan, region), except: player);
    }

    public async Task Customize(ClanCustomizationRequest wish)
    {
        var clan = await OwnFor(RolePermission.ChangeMetaData);
        // An empty description counts only where the request says that it was changed.
        if (wish.ChangeDescription || !string.IsNullOrWhiteSpace(wish.Description))
        {
            // Blank text skips the validator, so a description can be cleared; null is stored as
            // an empty string.
            if (!string.IsNullOrWhiteSpace(wish.Description)) rules.Check(StringValidator.Description, wish.Description);
            await connection.Run("UPDATE clans SET description = $2 WHERE id = $1", clan, wish.Description ?? "");
        }
        if (!string.IsNullOrWhiteSpace(wish.Name)) await Rename(clan, wish.Name);
        if (wish.ChangedAvatar())
        {
            // An id that is null means that this part stays. It is checked as 0, which passes, and
            // coalesce below keeps the stored value.
            CheckLook(wish.LogoId ?? 0, wish.BackgroundId ?? 0, wish.ColorId ?? 0);
            // Pay throws if the bank holds too little, so this has to come before the new look is
            // written.
            await PayForLook(clan, wish);
            await connection.Run("UPDATE clans SET logo = coalesce($2, logo), background = coalesce($3, background), color = coalesce($4, color) WHERE id = $1",
                clan, wish.LogoId, wish.BackgroundId, wish.ColorId);
            await Note(clan, SystemType.ChangeAvatar, player);
        }
        // The balance goes along because the emblem may have been paid from the bank.
        tidings.Add(() => news.Changed(clan, withBalance, except: player));
    }

    private async Task PayForLook(string clan, ClanCustomizationRequest wish)
    {
        var (founded, old) = (await connection.All("SELECT founded, logo, background, color FROM clans WHERE id = $1",
            row => (IsoDate.Read(row.GetString(0))!.Value, new Avatar(row.GetInt32(1), row.GetInt32(2), row.GetInt32(3))), clan))[0];
        if (rules.Data.LookConfig.IsFree(founded, now)) return;
        var price = rules.Data.LookConfig.PriceOf(old, new(wish.LogoId ?? old.LogoId, wish.BackgroundId ?? old.BackgroundId, wish.ColorId ?? old.ColorId));
        // The payment is an upper limit: with 100 offered, a price of 120 is refused, while one of
        // 80 takes only 80.
        if (price > wish.Payment) throw new Refusal(ErrorCode.CONDITION_FAILED, "This emblem costs more by now. Look at its price again.");
        await Pay(clan, price);
    }

    private async Task Rename(string clan, string name)
    {
        rules.Check(StringValidator.Name, name, ErrorCode.INVALID_DISPLAY_NAME);
        // The clan's own row is left out, so that it can change "wolves" to "Wolves".
        if (await connection.One<long>("SELECT 1 FROM clans WHERE upper(name) = upper($2) AND id <> $1", clan, name) == 1) throw NameTaken;
        await connection.Run("UPDATE clans SET name = $2 WHERE id = $1", clan, name);
        // Index only adds words. Without this the old name would still be found; the tag's words
        // go too, so the tag is read back and indexed again.
        await connection.Run("DELETE FROM clan_words WHERE clan = $1", clan);
        await Index(clan, name, (await connection.One<string>("SELECT tag FROM clans WHERE id = $1", clan))!);
    }

    /// <summary>
    /// Lets the clan be found by any part of its name or tag. A search compares beginnings, so the text from each of its letters on is stored.
    /// </summary>
    private async Task Index(string clan, string name, string tag)
    {
        // "Wolf" with the tag "OLF" gives WOLF, OLF, LF and F; Distinct drops the three that the
        // tag repeats.
        var words = from text in (string[])[name.ToUpperInvariant(), tag.ToUpperInvariant()] from start in Enumerable.Range(0, text.Length) select text[start..];
        foreach (var word in words.Distinct()) await connection.Run("INSERT INTO clan_words (word, clan) VALUES ($1, $2)", word, clan);
    }

    /// <summary>
    /// Found asks this after its insert met a conflict, to tell a taken tag from a taken name.
    /// </summary>
    private async Task<bool> IsTagTaken(string tag) => await connection.One<long>("SELECT 1 FROM clans WHERE upper(tag) = upper($1)", tag) == 1;

    private static void CheckLook(params ReadOnlySpan<int> ids)
    {
        foreach (var id in ids)
            if (id is < 0 or >= MostLooks) throw new Refusal(ErrorCode.INVALID_INPUT, "There is no such emblem.");
    }

    private static void CheckRegion(string region)
    {
        // From 1 to 40 characters, so an empty region is refused.
        if (region.Length is 0 or > LongestRegion || !region.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is ' ' or '-' or '_'))
            throw new Refusal(ErrorCode.INVALID_INPUT, "There is no such region.");
    }
}
