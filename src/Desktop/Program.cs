using Orvo.Desktop;

if (args.Contains("--help"))
{
    Console.WriteLine(Options.Help);
    return 0;
}

try
{
    Options.Read(args);
    return Game.Play();
}
catch (OptionException help)
{
    Console.Error.WriteLine($"{help.Message} --help lists what there is.");
    return 2;
}
catch (StartException problem)
{
    Console.Error.WriteLine(problem.Message);
    return 1;
}
catch (Exception fault) when (DataFile.SlipIn(fault) is { } slip)
{
    Console.Error.WriteLine($"The game's data can't be read: {slip.Message}");
    return 1;
}
