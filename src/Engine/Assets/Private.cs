namespace Orvo;

/// <summary>
/// Files and folders that only one user of this computer can read. Windows sees to that by itself. Engine and Server know nothing of each other, so
/// each project that keeps files compiles this source file.
/// </summary>
internal static class Private
{
    private const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Makes a folder for its owner alone. One that exists already keeps its permissions.</summary>
    public static void CreateFolder(string folder)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, Owner | UnixFileMode.UserExecute);
    }

    public static FileStream Open(string file, FileMode mode, FileAccess access = FileAccess.Write, FileShare share = FileShare.Read)
    {
        CloseToOthers(file);
        var options = new FileStreamOptions { Mode = mode, Access = access, Share = share };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = Owner;
        return new FileStream(file, options);
    }

    /// <summary>Whether another program has the file open; a full or broken disk is something else.</summary>
    public static bool IsHeld(IOException fault)
    {
        const int SharingViolation = unchecked((int)0x80070020);
        // When Linux or macOS refuse a lock, the runtime answers with their number for "try again".
        var wouldBlock = OperatingSystem.IsMacOS() ? 35 : 11;
        return fault.HResult == (OperatingSystem.IsWindows() ? SharingViolation : wouldBlock);
    }

    /// <summary>Makes files private that older versions let everybody read.</summary>
    public static void CloseToOthers(params IEnumerable<string> files)
    {
        if (OperatingSystem.IsWindows()) return;
        foreach (var file in files)
        {
            try
            {
                if (File.Exists(file)) File.SetUnixFileMode(file, Owner);
            }
            catch (Exception refused) when (refused is IOException or UnauthorizedAccessException)
            {
                // The file belongs to another user, who decides who may read it, or it lies on a disk without permissions.
            }
        }
    }
}
