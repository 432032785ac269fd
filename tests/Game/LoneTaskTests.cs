/*
 * Reads the built game assemblies with Mono.Cecil and looks for two ways to lose a task's fault:
 * an async void method, and a call whose task is thrown away at once. The offenders are gathered
 * from all files before the assertion, so one run lists them all in order.
 */
using System.Runtime.CompilerServices;
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace Orvo.Tests;

/// <summary>A task that nobody awaits has to run <see cref="LoneTasks.ByItself"/>, so that its fault is logged.</summary>
public class LoneTaskTests
{
    [Fact]
    public void No_code_drops_a_task()
    {
        var offenders = new List<string>();
        foreach (var file in Directory.EnumerateFiles(AppContext.BaseDirectory, "Orvo.*.dll"))
        {
            // The server has its own log, and its own way to report such faults there.
            if (Path.GetFileName(file) is var name && (name.StartsWith("Orvo.Tests") || name.StartsWith("Orvo.Server"))) continue;
            using var built = AssemblyDefinition.ReadAssembly(file);
            foreach (var method in built.Modules.SelectMany(static module => module.GetTypes()).SelectMany(static type => type.Methods))
            {
                // LoneTasks is exempt, being the one place where an async void method is accepted.
                if (IsAsyncVoid(method) && method.DeclaringType.Name != nameof(LoneTasks)) offenders.Add($"{Name(method)} is async void");
                // Abstract and extern methods have no instructions to look through.
                if (!method.HasBody) continue;
                offenders.AddRange(method.Body.Instructions.Where(Drops).Select(call => $"{Name(method)} drops {((MethodReference)call.Operand).Name}"));
            }
        }
        Assert.True(offenders.Count == 0, string.Join('\n', offenders.Order()));
    }

    /// <summary>
    /// The compiled method keeps no async keyword, but the compiler marks it with this attribute.
    /// </summary>
    private static bool IsAsyncVoid(MethodDefinition method) => method.ReturnType.MetadataType == MetadataType.Void
        && method.CustomAttributes.Any(static mark => mark.AttributeType.Name == nameof(AsyncStateMachineAttribute));

    /// <summary>
    /// A call written as a statement compiles to the call and a pop of its result. The name of
    /// Task&lt;int&gt; is "Task`1" here, so it is cut at the backtick.
    /// </summary>
    private static bool Drops(Instruction step) => step.Operand is MethodReference { ReturnType: { Namespace: "System.Threading.Tasks" } answer }
        && answer.Name.Split('`')[0] is nameof(Task) or nameof(ValueTask) && step.Next?.OpCode == OpCodes.Pop;

    private static string Name(MethodDefinition method) => $"{method.DeclaringType.FullName}.{method.Name}";
}
