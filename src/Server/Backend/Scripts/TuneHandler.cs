/*
 * Fits parts to a player's car and changes its paint, glass, neon, smoke, wheels and plate. Every
 * script but Get is registered through Change, which finds the car, refuses a locked one to
 * players who aren't members, passes its tuning to the given action and replies with the result.
 * The actions validate the request with helpers such as Fit, Color and CheckPaint, charge through
 * player.Pay where the change has a price, and write into the tuning. A Refusal thrown on the way
 * ends the action. Prices and kinds come from player.Tables, not from the request.
 */
using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>What is fitted to a car and painted on it. Every method answers with the car's whole tuning.</summary>
internal sealed partial class TuneHandler : Handler
{
    private const int LargestRadius = 30;

    /// <summary>What the game sends for a bonnet that was never painted and so shows the car's paint.</summary>
    private static readonly Paint NoPaint = new() { color = "FFFFFF" };

    public TuneHandler(BannedWords bannedWords)
    {
        Ask(TuneScripts.Get, (player, request) => Reply.Of(player.TuningOf(player.OwnCar(request.cid))));
        Change(TuneScripts.SetPlate, (player, tuning, _, plate) =>
        {
            // The pattern comes first, so the word check sees nothing but Latin letters and
            // digits. AbC12 is checked as abc12 and kept as ABC12.
            if (!ProperPlate().IsMatch(plate.plt)) throw new Refusal("A plate has 3 to 8 Latin letters and digits.");
            if (bannedWords.AreIn(plate.plt.ToLowerInvariant())) throw new Refusal("No plate can say that.");
            player.Pay(player.Tables.Services.Plate);
            tuning.plate = plate.plt.ToUpperInvariant();
        });
        Change(TuneScripts.SetBodyPart, (player, tuning, car, part) =>
        {
            // The request's code has to be in the fixed list of slots, and the slot found there
            // knows which part of the tuning to set. Nothing is charged: the part must already be
            // the player's. An empty tid makes Fit return null, which puts the stock part back.
            var slot = Array.Find(TuningSlots.Parts, entry => entry.Code == part.sl) ?? throw new Refusal("A car has no such place.");
            slot.Set(tuning, Fit(player, car, part.tid, slot.Code));
        });
        Change(TuneScripts.SetDecal, (player, tuning, car, decal) =>
        {
            var slot = Array.Find(TuningSlots.Decals, entry => entry.Code == decal.sl) ?? throw new Refusal("A car has no such place.");
            // The tex slot takes items of kind tex; the other decal slots share the kind vnl, so
            // one such item fits any of them.
            var kind = slot.Code == "tex" ? "tex" : "vnl";
            slot.Set(tuning, new Colorable { id = Fit(player, car, decal.tiid, kind), color = Color(decal.c) });
        });
        Change(TuneScripts.SetHood, (player, tuning, car, hood) =>
        {
            if (hood.sl != "bHood") throw new Refusal("A car has no such place.");
            var (part, paint) = (Fit(player, car, hood.tid, "bHood"), new Paint { type = hood.t, color = Color(hood.c) });
            // Unpainted belongs to the item and not to the car, so a bonnet has one free coat
            // wherever it is fitted. The stock bonnet has no item and is handled by PayPaint,
            // which compares with the paint of the bonnet now on the car.
            if (part != null && player.State.Items[part].Unpainted)
            {
                // The first coat of a bonnet that was bought costs nothing more.
                CheckPaint(player, paint);
                // Cleared only after CheckPaint has accepted the paint, so a refused one doesn't
                // use up the free coat.
                player.State.Items[part].Unpainted = false;
            }
            else PayPaint(player, paint, tuning.bodyHood?.paint ?? NoPaint);
            tuning.bodyHood = new Paintable { id = part, paint = paint };
        });
        Change(TuneScripts.SetCarColor, (player, tuning, _, look) =>
        {
            var paint = new Paint { type = look.t, color = Color(look.c) };
            // Null stands for the old paint, so painting the car in the colour it has already
            // costs as much as a new one.
            PayPaint(player, paint, null);
            tuning.paint = paint;
        });
        Change(TuneScripts.SetGlassColor, (player, tuning, _, tint) =>
        {
            // The strength is part of the item's key: a tint of 50 looks for Any_gls_0_50. So just
            // the strengths in the table can be had, while the colour is free to choose.
            if (!player.Tables.TuningItems.TryGetValue($"Any_gls_0_{tint.a}", out var offer)) throw new Refusal("There is no such tint.");
            player.Pay(offer.Price);
            tuning.glass = new Glass { alpha = tint.a, color = Color(tint.c) };
        });
        Change(TuneScripts.SetNeon, (player, tuning, _, neon) =>
        {
            if (neon.t is < 0 or > 2) throw new Refusal("There is no such neon.");
            // Type 0 takes the neon off and needs neither tool nor money. The other types are
            // charged each time, even if nothing changes.
            if (neon.t != 0)
            {
                // The second kind, whose colours change, needs another tool.
                Need(player, neon.t == 1 ? GarageExtension.SkeinOfNeon : GarageExtension.Babuino);
                player.Pay(player.Tables.Services.Neon);
            }
            tuning.neon = new Neon { type = neon.t, color = Color(neon.c) };
        });
        Change(TuneScripts.SetCloud, (player, tuning, _, smoke) => SetSmoke(player, tuning, new Cloud { type = smoke.t, color = smoke.c }));
        Change(TuneScripts.SetWheels, SetWheels);
        Change(TuneScripts.SetWheelType, (player, tuning, _, drive) =>
        {
            player.Pay(player.Tables.Services.WheelType);
            tuning.WheelType = drive.type;
        });
    }

    /// <summary>A method that changes the tuning of one of the player's cars.</summary>
    private void Change<T>(Script<T> method, Action<Player, CarInstanceTuning, Car, T> change) where T : ITuningChange =>
        Do(method, (player, request) =>
        {
            var car = player.OwnCar(request.cid);
            if (player.IsLocked(car)) NeedMembership(player, "This car");
            // The action changes the tuning in place, and the reply then reads car.Tuning. This
            // relies on TuningOf handing out the same object that the car holds.
            change(player, player.TuningOf(car), car, request);
            return Reply.Of(car.Tuning);
        });

    /// <summary>Checks that the player owns this part and that it fits this car and place. The stock part has no instance.</summary>
    private static string? Fit(Player player, Car car, string? instance, string kind)
    {
        // No instance means the stock part, so there is no ownership to check.
        if (string.IsNullOrEmpty(instance)) return null;
        // An offer without a car fits every model: car.Model is then compared with itself. The
        // kind has to match too, so that tyres, say, can't be put where discs belong.
        if (!player.Tables.TuningItems.TryGetValue(player.OwnItem(instance).Id, out var offer) || offer.Kind != kind || (offer.Car ?? car.Model) != car.Model)
            throw new Refusal("This part doesn't fit here.");
        return instance;
    }

    /// <summary>Refuses a paint that needs a tool or a membership which the player lacks.</summary>
    private static PaintOffer CheckPaint(Player player, Paint paint)
    {
        // The type comes as a bare number, and the cast to PaintType accepts any number. This
        // lookup is what refuses one that doesn't exist.
        if (!player.Tables.Services.Paints.TryGetValue((PaintType)paint.type, out var offer)) throw new Refusal("There is no such paint.");
        if (offer.Tool is { } tool) Need(player, tool);
        if (offer.ForMembers) NeedMembership(player, "This paint");
        return offer;
    }

    /// <summary>
    /// Charges for paint by its type. What the car wears already is neither charged nor checked again: it may have come with the car.
    /// </summary>
    /// <param name="old">The paint that this one replaces; null where every coat is charged.</param>
    private static void PayPaint(Player player, Paint paint, Paint? old, bool isRim = false)
    {
        // Colours are compared as text, which works because Color puts them in capitals: ff0000
        // and FF0000 count as one. If old is null, the types differ and the coat is charged.
        if (old?.type == paint.type && old.color == paint.color) return;
        var offer = CheckPaint(player, paint);
        player.Pay(Currency.SL, isRim ? offer.Rims : offer.Body);
    }

    /// <summary>
    /// Handles discs, tyres and smoke in one request. Each of d, t and c is read on its own, and
    /// null leaves that group as it is.
    /// </summary>
    private static void SetWheels(Player player, CarInstanceTuning tuning, Car car, Wheels wheels)
    {
        if (wheels.d != null)
        {
            var (rims, old) = (Read<Disks>(wheels.d), tuning.discs ?? new Disks());
            foreach (var (rim, before) in new[] { (rims.front, old.front), (rims.rear, old.rear) })
            {
                // Called for its refusal alone: the rim keeps the id that was read.
                Fit(player, car, rim.id, "discs");
                // A rim sent without paint gets type 0 in FFFFFF, so PayPaint has something to
                // compare.
                rim.paint = new Paint { type = rim.paint?.type ?? 0, color = Color(rim.paint?.color ?? "FFFFFF") };
                // Front and rear are charged apart, so new paint on one of them costs one price.
                // Only the paint is compared: another rim in the old paint costs nothing here.
                PayPaint(player, rim.paint, before.paint, isRim: true);
            }
            tuning.discs = new Disks { front = rims.front, rear = rims.rear };
        }
        if (wheels.t != null)
        {
            var tires = Read<Tires>(wheels.t);
            foreach (var tire in new[] { tires.front, tires.rear })
            {
                Fit(player, car, tire.id, "tires");
                Fit(player, car, tire.label.id, "labels");
                // Height and width run from 0 to 1 and the radius from 0 to 30, ends included. The
                // negated form also refuses NaN, which a test such as height < 0 || height > 1
                // would let pass.
                if (!(tire.height is >= 0 and <= 1) || !(tire.width is >= 0 and <= 1) || tire.radius is < 0 or > LargestRadius)
                    throw new Refusal("There are no such tyres.");
                // A label may go without a colour, so null is kept and not refused.
                tire.label.color = tire.label.color == null ? null : Color(tire.label.color);
            }
            tuning.tires = tires;
        }
        if (wheels.c != null) SetSmoke(player, tuning, Read<Cloud>(wheels.c));
    }

    private static void SetSmoke(Player player, CarInstanceTuning tuning, Cloud smoke)
    {
        var wanted = new Cloud { type = smoke.type, color = Color(smoke.color ?? "FFFFFF") };
        if (wanted.type is < 0 or > 2) throw new Refusal("There is no such smoke.");
        // Of the kinds of smoke that cost something, only the first has a colour.
        if (wanted.type != 0 && (tuning.cloud?.type != wanted.type || wanted.type == 1 && tuning.cloud.color != wanted.color))
        {
            // Reached only when paid smoke really changes. From type 1 in FF0000 to type 1 in
            // 00FF00 is charged; another colour for type 2 is stored but free, and so is type 0.
            NeedMembership(player, "Smoke");
            player.Pay(player.Tables.Services.Smoke);
        }
        tuning.cloud = wanted;
    }

    private static void Need(Player player, GarageExtension tool)
    {
        if (!player.State.Extensions.Contains(tool)) throw new Refusal($"The garage lacks a tool for this: {tool}.");
    }

    private static void NeedMembership(Player player, string what)
    {
        if (!player.IsMember) throw new Refusal($"{what} is for club members.");
    }

    /// <summary>
    /// Takes six hex digits without a leading sign. The capitals matter: PayPaint and SetSmoke
    /// compare colours as text to decide whether to charge.
    /// </summary>
    private static string Color(string color) => ProperColor().IsMatch(color) ? color.ToUpperInvariant() : throw new Refusal("This isn't a colour.");

    /// <summary>
    /// \z is the very end of the text, whereas $ would also match before a final line break. The
    /// plate's pattern relies on the same.
    /// </summary>
    [GeneratedRegex(@"\A[0-9a-fA-F]{6}\z")]
    private static partial Regex ProperColor();

    [GeneratedRegex(@"\A[a-zA-Z0-9]{3,8}\z")]
    private static partial Regex ProperPlate();
}
