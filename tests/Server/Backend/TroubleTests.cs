/*
 * Runs the whole server in this process, with its database in a temporary folder, and checks over
 * HTTP what a client is told when storage fails. The test signs in, makes the disk look full by
 * limiting the pages of the database, lifts the limit and sends the same request again. The damage
 * comes last, because the server is to refuse changes from then on.
 */
using System.Net.Http.Headers;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Orvo.Contract;
using Orvo.Server;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;

namespace Orvo.Tests.Server.Backend;

public class TroubleTests
{
    [Fact]
    public async Task A_request_that_a_full_disk_refused_succeeds_when_there_is_room_and_a_damaged_file_refuses_changes()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-full").FullName;
        string[] options = ["--urls", "http://127.0.0.1:0", "--Rooms:Port", "0", "--Voice:Port", "0", "--Logging:LogLevel:Default", "None"];
        await using (var server = OrvoServer.Build([.. options, "--Backend:Database", Path.Combine(folder, "orvo.db")], inside: true))
        {
            await server.StartAsync();
            using var http = new HttpClient { BaseAddress = new Uri(server.Urls.First()) };
            var player = ContractJson.Read<SignInAnswer>((await Ask(BackendRoutes.SignIn, new SignInRequest(new string('a', 64)))).Body)!;
            http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", player.Session);
            var start = new ScriptCall("user", "checkUserEmpty", "null");

            var database = server.Services.GetRequiredService<IDatabase>();
            await SetRoom(1);
            Assert.Equal((507, BackendErrorCode.StorageFull), Reason(await Ask(BackendRoutes.Script, start, "the first silver")));
            await SetRoom(1_000_000);
            // The id is the same as that of the refused request, so a refusal must not be kept as
            // the answer to it.
            Assert.True(ContractJson.Read<ScriptResult>((await Ask(BackendRoutes.Script, start, "the first silver")).Body)!.Response!.s);

            // 11 is SQLite's code for a damaged file.
            await Assert.ThrowsAsync<Refusal>(() => database.Read<long>(static _ => throw new SqliteException("A page is gone.", 11)));
            // The file itself is sound; the exception thrown inside a read is enough to have later
            // changes refused.
            Assert.Equal((503, BackendErrorCode.StorageDamaged), Reason(await Ask(BackendRoutes.Script, new ScriptCall("user", "addCurrency", "{\"c\":\"SL\",\"a\":5}"), "more")));
            await server.StopAsync();

            Task SetRoom(int pages) => database.Write(connection => connection.One<long>($"PRAGMA max_page_count = {pages}"));

            static (int, BackendErrorCode) Reason((int Status, string Body) refused) => (refused.Status, ContractJson.Read<BackendError>(refused.Body)!.Error);

            async Task<(int Status, string Body)> Ask(string route, object request, string id = "")
            {
                using var message = new HttpRequestMessage(HttpMethod.Post, route) { Content = new StringContent(ContractJson.Write(request)), Headers = { { BackendRoutes.RequestHeader, id } } };
                using var answer = await http.SendAsync(message);
                return ((int)answer.StatusCode, await answer.Content.ReadAsStringAsync());
            }
        }
        Directory.Delete(folder, recursive: true);
    }
}
