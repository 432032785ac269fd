using System.Net.Http.Headers;
using Microsoft.Extensions.DependencyInjection;
using Orvo.Contract;
using Orvo.Server;
using Orvo.Server.Backend.Storage;

namespace Orvo.Tests.Server.Backend;

public class FullDiskTests
{
    [Fact]
    public async Task What_a_full_disk_refuses_is_no_answer_and_goes_well_when_there_is_room()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-full").FullName;
        string[] options = ["--urls", "http://127.0.0.1:0", "--Rooms:Port", "0", "--Voice:Port", "0", "--Logging:LogLevel:Default", "None"];
        await using (var server = OrvoServer.Build([.. options, "--Backend:Database", Path.Combine(folder, "orvo.db")], inside: true))
        {
            await server.StartAsync();
            using var http = new HttpClient { BaseAddress = new Uri(server.Urls.First()) };
            var player = ContractJson.Read<SignInAnswer>((await Ask(BackendRoutes.SignIn, new SignInRequest(new string('a', 64)))).Body)!;
            http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", player.Session);
            http.DefaultRequestHeaders.Add(BackendRoutes.RequestHeader, "the first silver");
            var start = new ScriptCall("user", "checkUserEmpty", "null");

            await SetRoom(1);
            var refused = await Ask(BackendRoutes.Script, start);
            Assert.Equal((507, BackendErrorCode.StorageFull), (refused.Status, ContractJson.Read<BackendError>(refused.Body)!.Error));
            await SetRoom(1_000_000);
            Assert.True(ContractJson.Read<ScriptResult>((await Ask(BackendRoutes.Script, start)).Body)!.Response!.s);
            await server.StopAsync();

            Task SetRoom(int pages) => server.Services.GetRequiredService<IDatabase>().Write(connection => connection.One<long>($"PRAGMA max_page_count = {pages}"));

            async Task<(int Status, string Body)> Ask(string route, object request)
            {
                using var answer = await http.PostAsync(route, new StringContent(ContractJson.Write(request)));
                return ((int)answer.StatusCode, await answer.Content.ReadAsStringAsync());
            }
        }
        Directory.Delete(folder, recursive: true);
    }
}
