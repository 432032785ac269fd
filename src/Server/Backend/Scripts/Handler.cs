using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>What a method gives back: its data, and for some a second value beside it.</summary>
internal readonly record struct Reply(string? Data, string? Note = null)
{
    public static readonly Reply Done = new(null);

    public static Reply Of<T>(T data) => new(ContractJson.Write(data));

    public static Reply Of<T, TNote>(T data, TNote note) => new(ContractJson.Write(data), ContractJson.Write(note));
}

/// <summary>One method that the game can call, or the server itself.</summary>
/// <param name="Changes">
/// Whether the player is always stored before the answer goes out. Otherwise the method is a question, after which he is stored only if it has set
/// <see cref="Player.Changed"/>.
/// </param>
internal sealed record Method(string Path, bool Changes, Func<Player, string?, ValueTask<Reply>> Run)
{
    /// <summary>For questions about somebody else: finds that player's id in the argument. The method then runs for him.</summary>
    public Func<string?, string>? About { get; init; }

    /// <summary>For changes of what players share: reads the answer once they are stored, also when the request comes again.</summary>
    public Func<string, string?, Task<Reply>>? Tell { get; init; }
}

/// <summary>
/// The methods of one subject. Its constructor names them: Ask is for questions, Do for changes. Arguments arrive as JSON and reach the code typed, complete
/// and within their range.
/// </summary>
internal abstract class Handler
{
    private readonly List<Method> methods = [];

    public IReadOnlyList<Method> Methods => methods;

    protected void Ask(Operation method, Func<Player, Reply> answer) => Add(method.Path, false, (player, _) => answer(player));

    protected void Ask<T>(Operation<T> method, Func<Player, T, Reply> answer) =>
        Add(method.Path, false, (player, argument) => answer(player, Read<T>(argument)));

    /// <summary>A question that takes more than the player's own record.</summary>
    protected void Ask(Operation method, Func<Player, Task<Reply>> answer) => methods.Add(new(method.Path, false, (player, _) => new(answer(player))));

    /// <inheritdoc cref="Ask(Operation, Func{Player, Task{Reply}})"/>
    protected void Ask<T>(Operation<T> method, Func<Player, T, Task<Reply>> answer) =>
        methods.Add(new(method.Path, false, (player, argument) => new(answer(player, Read<T>(argument)))));

    /// <summary>A table that is the same for everybody, and so is written out only once.</summary>
    protected void Table<T>(Operation method, Func<EconomyTables, T> table)
    {
        string? text = null;
        Ask(method, player => new Reply(text ??= ContractJson.Write(table(player.Tables))));
    }

    /// <summary>A question that another player's record answers.</summary>
    protected void AskAbout<T>(Operation<T> method, Func<T, string> whom, Func<Player, Reply> answer) =>
        methods.Add(new(method.Path, false, (player, _) => new(answer(player))) { About = argument => whom(Read<T>(argument)) });

    protected void Do(Operation method, Func<Player, Reply> act) => Add(method.Path, true, (player, _) => act(player));

    protected void Do<T>(Operation<T> method, Func<Player, T, Reply> act) =>
        Add(method.Path, true, (player, argument) => act(player, Read<T>(argument)));

    /// <summary>
    /// For methods that ask others and wait for the answer; the player's next request waits as long. Whoever is asked must not wait for a player in turn, or
    /// two could wait for each other.
    /// </summary>
    protected void Do(Operation method, Func<Player, Task<Reply>> act) => methods.Add(new(method.Path, true, (player, _) => new(act(player))));

    protected void Do<T>(Operation<T> method, Func<Player, T, Task<Reply>> act) =>
        methods.Add(new(method.Path, true, (player, argument) => new(act(player, Read<T>(argument)))));

    /// <param name="tell">Reads the answer for a player once the change is stored; see <see cref="Method.Tell"/>.</param>
    protected void Do<T>(Operation<T> method, Func<Player, T, Task> act, Func<string, T, Task<Reply>> tell) =>
        methods.Add(new(method.Path, true, async (player, argument) =>
        {
            await act(player, Read<T>(argument));
            return Reply.Done;
        })
        { Tell = (player, argument) => tell(player, Read<T>(argument)) });

    protected void Do(Operation method, Func<Player, Task> act, Func<string, Task<Reply>> tell) =>
        methods.Add(new(method.Path, true, async (player, _) =>
        {
            await act(player);
            return Reply.Done;
        })
        { Tell = (player, _) => tell(player) });

    protected static T Read<T>(string? argument) => Argument.Read<T>(argument);

    private void Add(string path, bool changes, Func<Player, string?, Reply> run) =>
        methods.Add(new(path, changes, (player, argument) => new(run(player, argument))));
}
