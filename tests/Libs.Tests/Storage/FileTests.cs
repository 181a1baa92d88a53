/*
 * Checks the helpers of FilesUtil, Glob and EnginePathsUtil, mostly on real files in a Sandbox
 * folder. The longer tests are chains in which each step works on what the previous ones left, so
 * moving a line changes the contents expected further down. Most helpers tell of a missing or
 * locked file by returning false, null or something empty, and the tests pin down which.
 */
using Engine.Hosting;
using Kestro.Libs.IO;

namespace Kestro.Tests;

public sealed class FileTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void Files_are_written_read_moved_and_deleted()
    {
        var file = _box.PathOf("a/b/text.txt");
        Assert.Null(FilesUtil.ReadFileText(file));
        // Neither a nor a/b exists yet, so the append has to create the folders too.
        FilesUtil.AppendFileText(file, "one\n", false);
        FilesUtil.AppendFileText(file, "two", false);
        Assert.Equal(["one", "two"], FilesUtil.ReadFileLines(file)!);
        FilesUtil.WriteFileText(file, "0123456789");
        // Writes from the start without cutting the rest: "ab" replaces the first two of ten
        // digits and leaves "ab23456789".
        new MemoryStream("ab"u8.ToArray()).WriteToFile(file);
        Assert.Equal("ab23456789", FilesUtil.ReadFileText(file));
        var moved = _box.PathOf("c/moved.txt");
        // The target exists already, so the move has to replace it. The copy then brings the
        // source back for the next steps.
        FilesUtil.WriteFileText(moved, "old");
        Assert.True(FilesUtil.TryMoveFile(file, moved) && FilesUtil.CopyFile(moved, file));
        Assert.Equal(FilesUtil.ReadFileText(file), FilesUtil.ReadFileText(moved));
        Assert.False(FilesUtil.TryMoveFile(_box.PathOf("missing"), moved));
        Assert.Equal("ab23456789", FilesUtil.ReadFileText(moved));
        // Unix lets an open file be deleted, so there DeleteFile has to notice the lock itself.
        using (File.Open(file, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.False(FilesUtil.DeleteFile(file));
        Assert.True(FilesUtil.DeleteFile(file));
        Assert.False(FilesUtil.DeleteFile(file) || FilesUtil.IsFileLocked(file));
        // A missing file yields an empty string, whereas an empty file yields the MD5 of no bytes.
        Assert.Equal("", FilesUtil.ComputeFileMD5Hash(file));
        FilesUtil.WriteFileBytes(file, []);
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", FilesUtil.ComputeFileMD5Hash(file));

        // A missing source must leave the target alone, because the next line still moves that
        // target.
        FilesUtil.MoveFiles(_box.PathOf("missing"), moved);
        FilesUtil.MoveFiles(moved, file);
        Assert.False(File.Exists(moved) || FilesUtil.TryCopyFile(moved, file) || FilesUtil.TryDeleteFile(moved));
        FilesUtil.WriteSaveData(file, "cd"u8.ToArray(), WriteMode.Append);
        Assert.Equal("ab23456789cd", FilesUtil.ReadFileText(file));
        // "new" is shorter than the old content, so leftovers would show if Create didn't cut the
        // file.
        FilesUtil.WriteSaveData(file, "new"u8.ToArray(), WriteMode.Create);
        Assert.True(FilesUtil.ReadSaveData(file, out var bytes));
        Assert.Equal("new"u8, bytes);
    }

    [Fact]
    public void Folders_are_listed_and_paths_taken_apart()
    {
        var folder = _box.PathOf("list");
        // For a missing folder this returns null, but the hash set below comes back empty.
        Assert.Null(FilesUtil.GetSubdirs(folder));
        Assert.Empty(FilesUtil.GetHashSetWithAllFiles(folder));
        using (var writer = FilesUtil.CreateTextWriter(Path.Combine(folder, "in/deep.txt"), append: true))
            writer.Write("deep");
        FilesUtil.WriteFileText(Path.Combine(folder, "top.txt"), "top");
        Assert.Equal(["top.txt"], Names(FilesUtil.GetHashSetWithFiles(folder)));
        Assert.Equal(["in"], Names(FilesUtil.GetHashSetWithSubdirs(folder)));
        // Despite its name, GetHashSetWithAllFiles also returns the subfolder "in".
        Assert.Equal(["deep.txt", "in", "top.txt"], Names(FilesUtil.GetHashSetWithAllFiles(folder)));
        Assert.True(FilesUtil.DeleteDirectory(folder) && !FilesUtil.DeleteDirectory(folder));

        // With true the result is the whole folder path with forward slashes; with false it is the
        // last folder's name alone.
        Assert.Equal(
            ("/a/b", "b"),
            (FilesUtil.GetDirName(@"/a\b/c.txt", true), FilesUtil.GetDirName("/a/b/c.txt", false))
        );
        // The last dot of "a.b.c" is at 3. Without a dot the result is 4, also a valid index of
        // "abcde", so it doesn't reveal that nothing was found.
        Assert.Equal(
            (3, 4),
            (FilesUtil.GetIndexExtension("a.b.c", 0, '.'), FilesUtil.GetIndexExtension("abcde", 1, '.'))
        );
        Assert.Equal((false, 4), (Glob.IsGlob("abcd/", out var position), position));
        Assert.True(Glob.IsGlob("*.json") && Glob.MatchAny("a.json", "*.txt", "*.json"));

        static IEnumerable<string?> Names(IEnumerable<string> paths) => paths.Select(Path.GetFileName).Order();
    }

    [Fact]
    public void Forced_deletion_spares_what_is_excluded()
    {
        foreach (var name in new[] { "top.txt", "keep/one.txt", "keep/deep/two.txt", "go/three.txt" })
            FilesUtil.WriteFileText(_box.PathOf($"data/{name}"), name);
        // The excluded folder protects files at every depth below it, so keep/deep/two.txt stays
        // while top.txt and go vanish.
        FilesUtil.ForceDeleteDirectory(_box.PathOf("data"), [_box.PathOf("data/keep/")]);
        Assert.Equal(
            ["one.txt", "two.txt"],
            FilesUtil.GetFiles(_box.PathOf("data"), "*", SearchOption.AllDirectories).Select(Path.GetFileName).Order()
        );
        Assert.False(Directory.Exists(_box.PathOf("data/go")));
        FilesUtil.ForceDeleteDirectory(Path.GetRelativePath(Environment.CurrentDirectory, _box.PathOf("data")));
        Assert.False(Directory.Exists(_box.PathOf("data")));
    }

    [Fact]
    public void A_full_disk_is_told_and_the_error_goes_on()
    {
        var told = 0;
        // Kept in a variable so that the finally block removes the same delegate; the event is
        // static and would otherwise go on calling it after the test.
        Action count = () => told++;
        FilesUtil.OnDiskFullError += count;
        try
        {
            // On Linux, writing to /dev/full fails as if the disk were full. Elsewhere the step is
            // skipped and the count stays 0.
            if (OperatingSystem.IsLinux())
                Assert.Throws<IOException>(() => FilesUtil.AppendFileText("/dev/full", "x", false));
            Assert.Equal(OperatingSystem.IsLinux() ? 1 : 0, told);
            Assert.False(FilesUtil.CheckAndThrowDiskFullError(new FileNotFoundException()));
        }
        finally
        {
            FilesUtil.OnDiskFullError -= count;
        }
    }

    [Fact]
    public void Long_paths_are_named_and_used()
    {
        // 255 characters are still allowed and log nothing; one more logs an error.
        FilesUtil.IsFileExists(new string('a', 255));
        Assert.Empty(_box.Logged(LogLevel.Error));
        FilesUtil.IsFileExists(new string('a', 256));
        Assert.StartsWith("The path is longer than 255 characters: ", _box.Logged(LogLevel.Error).Single());
        Assert.Equal("Resources-ui-a.png", EnginePathsUtil.ConvertPathToFileName(@"C:\game\Resources\ui\a.png"));
    }

    /// <summary>
    /// Case doesn't matter, and the pattern must cover the whole value: "a?" leaves the c of "abc"
    /// over. In "mississippi" the last star must try again, because "p?" at the first p would leave
    /// the final i unmatched.
    /// </summary>
    [Theory]
    [InlineData("CONFIG.JSON", "config*", true)]
    [InlineData("", "", true)]
    [InlineData("", "*", true)]
    [InlineData("a", "", false)]
    [InlineData("abc", "a?", false)]
    [InlineData("a.b.json", "*.json", true)]
    [InlineData("a.json.bak", "*.json", false)]
    [InlineData("mississippi", "m*iss*p?", true)]
    public void Wildcards(string value, string pattern, bool matches) =>
        Assert.Equal(matches, Glob.Match(value, pattern));
}
