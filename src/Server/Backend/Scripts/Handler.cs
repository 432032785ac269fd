using System.Text.Json;
using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>What a method gives back: its data, and for some a second value beside it.</summary>
internal readonly record struct Reply(string? Data, string? Note = null)
{
    public static readonly Reply Done = new(null);

    public static Reply Of<T>(T data) => new(ContractJson.Write(data));

    public static Reply Of<T, TNote>(T data, TNote note) => new(ContractJson.Write(data), ContractJson.Write(note));
}

/// <summary>One method. A question leaves the player as he was; anything else is stored before it is answered.</summary>
internal sealed record Method(string Name, bool Changes, Func<Player, string?, Reply> Run)
{
    /// <summary>For questions about somebody else: finds the player in the argument.</summary>
    public Func<string?, string>? About { get; init; }
}

/// <summary>The methods of one subject. Arguments arrive as JSON and reach the code typed, complete and within their range.</summary>
internal abstract class Handler(string name)
{
    private readonly List<Method> methods = [];

    public string Name { get; } = name;
    public IReadOnlyList<Method> Methods => methods;

    protected void Ask(string method, Func<Player, Reply> answer) => methods.Add(new(method, false, (player, _) => answer(player)));

    protected void Ask<T>(string method, Func<Player, T, Reply> answer) =>
        methods.Add(new(method, false, (player, argument) => answer(player, Read<T>(argument))));

    /// <summary>A question that another player's record answers.</summary>
    protected void AskAbout<T>(string method, Func<T, string> whom, Func<Player, Reply> answer) =>
        methods.Add(new(method, false, (player, _) => answer(player)) { About = argument => whom(Read<T>(argument)) });

    protected void Do(string method, Func<Player, Reply> act) => methods.Add(new(method, true, (player, _) => act(player)));

    protected void Do<T>(string method, Func<Player, T, Reply> act) =>
        methods.Add(new(method, true, (player, argument) => act(player, Read<T>(argument))));

    /// <summary>For arguments that are an object of one member.</summary>
    protected void Do<T>(string method, Func<Player, T, Reply> act, string member) =>
        methods.Add(new(method, true, (player, argument) => act(player, Member<T>(argument, member))));

    private static T Member<T>(string? argument, string member) =>
        Read<Dictionary<string, JsonElement>>(argument).TryGetValue(member, out var value)
            ? Read<T>(value.GetRawText())
            : throw new Refusal($"The request lacks \"{member}\".");

    protected static T Read<T>(string? argument) => Argument.Read<T>(argument);
}
