using Orvo.Desktop;

return Game.Play(Options.Read(args));
