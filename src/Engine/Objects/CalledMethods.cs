using System.Reflection;
using System.Reflection.Emit;

namespace Orvo.Engine;

/// <summary>Finds the methods that a method calls, by reading its code.</summary>
internal static class CalledMethods
{
    /// <summary>The first byte of each instruction whose code takes two.</summary>
    private const byte Prefix = 0xFE;

    private static readonly OpCode[] Short = new OpCode[256], Long = new OpCode[256];

    static CalledMethods()
    {
        foreach (var field in typeof(OpCodes).GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            var code = (OpCode)field.GetValue(null)!;
            (code.Size == 1 ? Short : Long)[(byte)code.Value] = code;
        }
    }

    /// <summary>The methods that the caller's code names, generic ones with their type arguments, and whether each is called to make a new object.</summary>
    public static IEnumerable<(MethodBase Method, bool MakesObject)> Of(MethodBase caller)
    {
        var code = caller.GetMethodBody()?.GetILAsByteArray() ?? [];
        var ofType = caller.DeclaringType?.GetGenericArguments();
        var ofMethod = caller.IsGenericMethod ? caller.GetGenericArguments() : null;
        for (var at = 0; at < code.Length;)
        {
            var step = code[at] == Prefix ? Long[code[at + 1]] : Short[code[at]];
            at += step.Size;
            if (step.OperandType == OperandType.InlineMethod && caller.Module.ResolveMethod(BitConverter.ToInt32(code, at), ofType, ofMethod) is { } called)
                yield return (called, step == OpCodes.Newobj);
            at += step.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
                _ => 4,
            };
        }
    }
}
