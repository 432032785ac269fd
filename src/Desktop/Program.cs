using Orvo.Desktop;

if (args.Contains("--help"))
{
    Console.WriteLine(Options.Help);
    return 0;
}

try
{
    return Game.Play(Options.Read(args));
}
catch (OptionException help)
{
    Console.Error.WriteLine(help.Message);
    return 2;
}
catch (StartException problem)
{
    Console.Error.WriteLine(problem.Message);
    return 1;
}
