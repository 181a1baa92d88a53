/*
 * Packs small archives with ArchivePacker and reads them back with Decryptor and ZipUtils, then
 * does the same with wrong keys, damaged bytes and an oversized entry. Files makes the entries,
 * and each holds its own name in quotes, so the expected content follows from the name. The static
 * _keys serve the tests that pass keys explicitly, while the tests of machine keys go through
 * ArchiveKeys.Load and configuration.json. Each test has its own Sandbox, which supplies paths and
 * the captured log and is disposed afterwards.
 */
using System.Text;
using Engine.Hosting;
using Kestro.Encryption;
using Kestro.Zip;
using Newtonsoft.Json;
using Pexa.Platform;

namespace Kestro.Tests;

public sealed class ArchiveTests : IDisposable
{
    readonly Sandbox _box = new();
    static readonly ArchiveKeys _keys = ArchiveKeys.Create();

    public void Dispose() => _box.Dispose();

    /// <summary>
    /// A name in double quotes is also a valid JSON string, so one entry can be read both as text
    /// and through UnzipToJson&lt;string&gt;. Names must differ, because ToDictionary throws on a
    /// duplicate.
    /// </summary>
    static Dictionary<string, byte[]> Files(params string[] names) =>
        names.ToDictionary(name => name, name => Encoding.UTF8.GetBytes($"\"{name}\""));

    [Fact]
    public void An_archive_gives_back_what_was_packed()
    {
        var archive = new Decryptor(
            ArchivePacker.Pack(
                Files("version.json", "client/a.json", "client/ab/b/a.json", "js/x.js", "js/ab/x.js", "js/y.js"),
                _keys
            ),
            _keys
        );
        Assert.Equal("\"version.json\"", archive.UnzipToStr("version.json"));
        // The more specific folder wins and the plain one is the fallback: ab/b has its own
        // a.json, while ab/other has none and gets client/a.json.
        foreach (
            var (ab, expected) in new[]
            {
                ("ab/b", "client/ab/b/a.json"),
                ("", "client/a.json"),
                ("ab/other", "client/a.json"),
            }
        )
            Assert.Equal(expected, archive.UnzipToJson<string>("a.json", ab, "client"));
        // x.js exists in both folders and comes from js/ab, y.js is found only in js, and
        // missing.js adds nothing. The order follows the list of names, with a newline after each
        // file.
        Assert.Equal(
            "\"js/ab/x.js\"\n\"js/y.js\"\n",
            archive.UnzipToCombinedString("js", "ab", ["x.js", "missing.js", "y.js"])
        );
        // The silent read has to come before the check for an empty log, so that the later read
        // accounts for the single warning.
        Assert.Null(archive.UnzipToStr("missing", silent: true));
        Assert.Empty(_box.Logged(LogLevel.Warning));
        Assert.Null(archive.UnzipToStr("missing"));
        Assert.Equal("File missing missing!", _box.Logged(LogLevel.Warning).Single());
    }

    [Fact]
    public void A_foreign_archive_reads_as_empty()
    {
        // Only the private key differs here; the public key still matches the reader's, and yet
        // nothing may be read.
        var foreign = ArchivePacker.Pack(
            Files("version.json"),
            _keys with
            {
                PrivateKey = ArchiveKeys.Create().PrivateKey,
            }
        );
        Assert.Null(new Decryptor(foreign, _keys).UnzipToStr("version.json"));
        Assert.Equal(0, Decryptor.TryDecryptArchive(foreign, out var verified, _keys).Count);
        Assert.False(verified);
        Assert.Null(new Decryptor(ArchivePacker.Pack(Files("version.json"), _keys)).UnzipToStr("version.json"));
    }

    [Fact]
    public void This_machine_makes_keys_once_and_only_their_owner_reads_them()
    {
        var first = ArchiveKeys.Load();
        Assert.Equal(first.PublicKey, ArchiveKeys.Load().PublicKey);
        Decryptor.BinaryPath = _box.PathOf("archive.bytes");
        // This reader is built before the file exists and gives null, then reads the file once it
        // is written, so a missing archive must not be remembered as final.
        var byPath = new Decryptor();
        Assert.Null(byPath.UnzipToStr("a"));
        File.WriteAllBytes(Decryptor.BinaryPath, ArchivePacker.Pack(Files("a"), first));
        Assert.Equal("\"a\"", byPath.UnzipToStr("a"));
        Assert.Equal("\"a\"", Decryptor.UnzipToStrings()!["a"]);
        Assert.Equal(Files("a")["a"], Decryptor.UnzipFileToBinary("a"));
        // File.GetUnixFileMode is not supported on Windows, so access for the owner alone is
        // checked elsewhere only.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(
                UnixFileMode.UserRead | UnixFileMode.UserWrite,
                File.GetUnixFileMode(LocalKeys.PathOf("configuration.json"))
            );
    }

    [Fact]
    public void Keys_from_another_machine_count_and_outlive_damage()
    {
        var file = LocalKeys.PathOf("configuration.json");
        Assert.NotEqual(_keys.PublicKey, ArchiveKeys.Load().PublicKey);
        File.WriteAllText(file, JsonConvert.SerializeObject(_keys));
        Assert.Equal(_keys.PublicKey, ArchiveKeys.Load().PublicKey);

        // The file no longer holds JSON, yet the keys written before must still be the ones that
        // load.
        File.WriteAllText(file, "damaged");
        Assert.Equal(_keys.PublicKey, ArchiveKeys.Load().PublicKey);
    }

    [Fact]
    public void The_game_brings_a_configuration_that_can_be_read()
    {
        var archive = new Decryptor(
            ArchivePacker.Pack(Engine.Content.ContentFolder.Find().PathOf("config"), _keys),
            _keys
        );
        Assert.Equal(20, archive.UnzipToJson<LogSettings>("client/logSettings.json", "", "settings")!.LogsMaxFiles);
        Assert.Contains("-", archive.UnzipToStr("version.json"));
    }

    [Fact]
    public void Damaged_archives_are_refused()
    {
        var good = ArchivePacker.Pack(Files([.. Enumerable.Range(0, 20).Select(i => $"file{i}")]), _keys);
        var opened = 0;
        // A mutation may miss file1 altogether, so its exact content is accepted as well as null.
        // Only altered content counts as opened.
        Mutations.Feed(
            good,
            10_000,
            bytes =>
                opened += new Decryptor(bytes, _keys).UnzipToStr("file1", silent: true) is null or "\"file1\"" ? 0 : 1
        );
        Assert.Equal(0, opened);
    }

    [Fact]
    public void A_bomb_does_not_fill_the_memory()
    {
        var bomb = new MemoryStream();
        using (var zip = new System.IO.Compression.ZipArchive(bomb, System.IO.Compression.ZipArchiveMode.Create, true))
        using (var entry = zip.CreateEntry("a.enc").Open())
        {
            // Eighty writes of 1 MiB make 80 MiB unpacked, but zeros deflate to a tiny fraction,
            // so the size of the archive gives no hint of it.
            var zeros = new byte[1 << 20];
            for (var i = 0; i < 80; i++)
                entry.Write(zeros);
        }
        Assert.Throws<InvalidDataException>(() => ZipUtils.UnzipToBinary(bomb.ToArray(), "a.enc"));
        Assert.Equal(0, new Decryptor(bomb.ToArray(), _keys).Decrypted.Count);
    }

    [Fact]
    public void Encrypted_bytes_come_back()
    {
        byte[] key = [.. Enumerable.Range(0, 16).Select(i => (byte)i)],
            other = new byte[16];
        // The lengths fit padding of 1 to 16 bytes up to a full block, plus 16 bytes more: 5
        // becomes 16 + 16 = 32, and 16 becomes 32 + 16 = 48.
        foreach (var (length, expected) in new[] { (0, 32), (5, 32), (16, 48), (1000, 1024) })
        {
            var hidden = EncryptionUtil.Encrypt(new string('x', length), key)!;
            Assert.Equal(expected, hidden.Length);
            Assert.Equal(new string('x', length), EncryptionUtil.Decrypt(hidden, key));
        }
        // A wrong key can by chance yield padding that looks valid and throw nothing, so one
        // exception in twenty tries is enough.
        Assert.ThrowsAny<Exception>(() =>
        {
            for (var i = 0; i < 20; i++)
                EncryptionUtil.Decrypt(EncryptionUtil.Encrypt("secret", key), other);
        });
        Assert.Equal("", EncryptionUtil.Decrypt([], key));
        Assert.Null(DecryptorHelper.DecodeX509PublicKey(key));

        var provider = EncryptionUtil.GetCryptoStreamProvider(key);
        var file = new MemoryStream();
        using (var stream = provider.CreateWriteStream(file))
            stream.Write("hello"u8);
        Assert.Equal(32, file.ToArray().Length);
        // Streams pad with zero bytes and do not strip them: the 5 bytes of hello come back with
        // 11 zeros, a full block of 16.
        Assert.Equal(
            "hello" + new string('\0', 11),
            new StreamReader(provider.CreateReadStream(new MemoryStream(file.ToArray()))!).ReadToEnd()
        );
        Assert.Null(provider.CreateReadStream(new MemoryStream(new byte[10])));
    }
}
