using Orvo.Desktop;

try
{
    return Game.Play(Options.Read(args));
}
catch (OptionException help)
{
    Console.Error.WriteLine(help.Message);
    return 2;
}
