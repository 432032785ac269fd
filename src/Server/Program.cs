using Orvo.Server;

await using var server = OrvoServer.Build(args);
await server.RunAsync();
