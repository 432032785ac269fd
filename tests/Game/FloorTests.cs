using ArchUnitNET.Domain;
using ArchUnitNET.Domain.Extensions;
using ArchUnitNET.Loader;

namespace Orvo.Tests.Game;

/// <summary>The game's folders are floors: each knows only those below it.</summary>
public class FloorTests
{
    private const string Game = "Orvo.Game.";

    // From the ground up. What a floor needs from a later one it asks for through Current<T>.
    private static readonly string[] Floors =
    [
        "Base", "Data", "Widgets", "Account", "Society", "Car", "Shell", "Match", "Garage", "People",
        "Roulettes", "Progression", "Shop", "Games", "Photos", "Clans", "Friends", "Commands", "Tasks", "World", "Chats",
    ];

    private static readonly Architecture Built = new ArchLoader().LoadAssemblies(typeof(Orvo.Game.Base.NumberFormatter).Assembly).Build();

    [Fact]
    public void No_floor_knows_one_above_it()
    {
        string[] offenders =
        [
            .. from type in Built.Types
            let floor = FloorOf(type)
            where floor >= 0
            from known in type.GetTypeDependencies().Distinct()
            where known is not GenericParameter && FloorOf(known) > floor
            select $"{type.FullName} knows {known.FullName}",
        ];
        Assert.True(offenders.Length == 0, string.Join('\n', offenders));
    }

    [Fact]
    public void Every_folder_is_a_floor_and_a_namespace_and_none_is_named_like_a_type()
    {
        var folders = Built.Types.Select(static type => type.Namespace.FullName).Where(static name => name.StartsWith(Game)).Distinct().ToArray();
        Assert.All(folders, static name => Assert.Contains(name[Game.Length..].Split('.')[0], Floors));
        var types = Built.Types.Select(static type => type.Name).ToHashSet();
        Assert.DoesNotContain(folders.SelectMany(static name => name.Split('.')), types.Contains);
    }

    [Fact]
    public void Every_private_method_has_a_caller()
    {
        var called = (from type in Built.Types
                      from caller in type.Members
                      from call in caller.GetMethodCallDependencies()
                      where call.TargetMember != caller
                      select NameOf(call.TargetMember)).ToHashSet();
        string[] idle =
        [
            .. from type in Built.Types
            from method in type.Members.OfType<MethodMember>()
            // A dot in the name means a constructor or the method of an interface; a method with an attribute is called by others.
            where method.Visibility == Visibility.Private && !method.Name.Split('(')[0].Contains('.') && !method.Attributes.Any()
            where !called.Contains(NameOf(method))
            select method.FullName,
        ];
        Assert.True(idle.Length == 0, string.Join('\n', idle));

        // A call of a generic type's method also names the type's arguments.
        static string NameOf(IMember method) => $"{method.DeclaringType.FullName.Split('<')[0]}.{method.Name}";
    }

    private static int FloorOf(IType type) =>
        type.Namespace?.FullName is { } name && name.StartsWith(Game) ? Array.IndexOf(Floors, name[Game.Length..].Split('.')[0]) : -1;
}
