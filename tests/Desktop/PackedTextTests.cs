/*
 * Sends a packed query to a server started on a temporary folder and unpacks its answer, then
 * takes a record through the same serializer and compressor without a server.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Online.Backend;
using Orvo.Server;

namespace Orvo.Tests.Desktop;

public sealed class PackedTextTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Client_and_server_read_each_other_s_packed_records()
    {
        // The block ends the server before Dispose deletes the folder in which it works.
        await using (var server = OrvoServer.Start(folder))
        {
            using var client = new BackendClient(server.Ready);
            var me = await client.SignIn(new SignInRequest("a secret of sixty-four letters, or at least of more than a few ones"));
            var packed = await client.RunFunction("GetProfileDetail_ver2",
                JsonMediator.SerializeObject(new GetProfileDetailQuery(me.PlayerId, ProfileConstraints.Full, true)));
            Assert.Contains(me.PlayerId, Compressor.Decompress(packed));
        }
        // The values differ from the defaults, false and 0, so a record that lost its fields on
        // the way would be noticed.
        var record = new VIP { status = true, totalExperience = 1234 };
        var read = ContractJson.Read<VIP>(Compressor.Decompress(Compressor.Compress(JsonMediator.SerializeObject(record))))!;
        Assert.Equal((true, 1234ul), (read.status, read.totalExperience));
    }
}
