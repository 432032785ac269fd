using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Memory that several textures share, and that this program can look into. Only a software driver offers it: it accepts a file in memory that begins
/// like its own ones.
/// </summary>
internal sealed unsafe partial class SharedMemory
{
    // Options by their numbers, as the driver and the C library know them.
    private const uint FileHandle = 0x9586, CloseOnExec = 1;
    private const int Readable = 1, Shared = 1;

    /// <summary>The textures begin where memory pages do.</summary>
    private const int HeadSize = 4096;

    private static delegate* unmanaged<int, uint*, void> create, delete;
    private static delegate* unmanaged<uint, ulong, uint, int, void> import;
    private static delegate* unmanaged<uint, int, uint, uint, uint, uint, ulong, void> lay;

    /// <summary>The bytes by which the driver knows its own files.</summary>
    private static byte[] signature = [];

    private readonly GpuName name = new(GpuKind.Memory);
    private readonly nint size, view;

    /// <param name="size">Bytes.</param>
    /// <param name="isSeen">Lets this program look into it, too.</param>
    public SharedMemory(long size, bool isSeen)
    {
        this.size = (nint)size + HeadSize;
        Span<byte> head = stackalloc byte[HeadSize];
        head.Clear();
        MemoryMarshal.Write(head, (long)this.size);
        MemoryMarshal.Write(head[8..], (long)HeadSize);
        signature.CopyTo(head[16..]);
        MemoryMarshal.Write(head[^8..], (long)HeadSize);
        var file = NewFile("picture", CloseOnExec);
        if (Stretch(file, this.size) != 0 || Write(file, head, HeadSize, 0) != HeadSize || (isSeen && (view = Map(0, this.size, Readable, Shared, file, 0)) == -1))
            throw new OutOfMemoryException($"There are no {this.size >> 20} MB for a picture.");
        // The driver closes the file.
        import(name.Id, (ulong)this.size, FileHandle, file);
    }

    /// <summary>Where the first texture's pixels begin; 0 if this program cannot look into the memory.</summary>
    public nint Pixels => view == 0 ? 0 : view + HeadSize;

    /// <summary>Finds the driver's functions. Whether it accepts files that this program made shows only when something is drawn there.</summary>
    public static bool IsOffered()
    {
        var gl = Renderer.Gl;
        if (!OperatingSystem.IsLinux() || !gl.IsExtensionPresent("GL_EXT_memory_object_fd")) return false;
        create = (delegate* unmanaged<int, uint*, void>)gl.Context.GetProcAddress("glCreateMemoryObjectsEXT");
        delete = (delegate* unmanaged<int, uint*, void>)gl.Context.GetProcAddress("glDeleteMemoryObjectsEXT");
        import = (delegate* unmanaged<uint, ulong, uint, int, void>)gl.Context.GetProcAddress("glImportMemoryFdEXT");
        lay = (delegate* unmanaged<uint, int, uint, uint, uint, uint, ulong, void>)gl.Context.GetProcAddress("glTexStorageMem2DEXT");

        // "4.5 (Core Profile) Mesa 22.3.6" is a release. Other builds have a text after the number, which then belongs to the signature.
        const string Maker = "Mesa ";
        var version = gl.GetStringS(StringName.Version) ?? "";
        var build = version[Math.Max(0, version.IndexOf(Maker, StringComparison.Ordinal) + Maker.Length)..];
        signature = SHA1.HashData(Encoding.ASCII.GetBytes("llvmpipe" + build[Math.Max(0, (build + ' ').IndexOf(' '))..]))[..16];
        return true;
    }

    public static uint NewName()
    {
        uint made;
        create(1, &made);
        return made;
    }

    public static void Delete(uint name) => delete(1, &name);

    /// <summary>Lets the bound texture lie here.</summary>
    public void Lay(TextureTarget target, InternalFormat format, int width, int height, int sizes) =>
        lay((uint)target, sizes, (uint)format, (uint)width, (uint)height, name.Id, 0);

    public void Release()
    {
        name.Release();
        if (view != 0) _ = Unmap(view, size);
    }

    [LibraryImport("libc", EntryPoint = "memfd_create", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int NewFile(string name, uint flags);

    [LibraryImport("libc", EntryPoint = "ftruncate")]
    private static partial int Stretch(int file, long size);

    [LibraryImport("libc", EntryPoint = "pwrite")]
    private static partial nint Write(int file, ReadOnlySpan<byte> bytes, nint count, long place);

    [LibraryImport("libc", EntryPoint = "mmap")]
    private static partial nint Map(nint address, nint size, int access, int flags, int file, long from);

    [LibraryImport("libc", EntryPoint = "munmap")]
    private static partial int Unmap(nint address, nint size);
}
