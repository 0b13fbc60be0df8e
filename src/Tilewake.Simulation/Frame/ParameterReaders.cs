using System.Reflection;

namespace Tilewake.Frame;

/// <summary>Reads one named value of an object. Not in use: see IParameterReaderService.</summary>
public abstract class ParameterAccess(string name)
{
    public string Name => name;
    public abstract object? GetValue(object obj);
}

/// <summary>Not in use: see IParameterReaderService.</summary>
public interface IParameterReader
{
    List<ParameterAccess> GetParametersAccess(Type type);
}

/// <summary>Finds the public fields that are marked as parameters.</summary>
public sealed class FieldParameterReader : IParameterReader
{
    sealed class Access(string name, FieldInfo field) : ParameterAccess(name)
    {
        public override object? GetValue(object obj) => field.GetValue(obj);
    }

    public List<ParameterAccess> GetParametersAccess(Type type) =>
    [
        .. type.GetFields(BindingFlags.Public | BindingFlags.Instance)
            .Where(field => field.IsDefined(typeof(ParameterAttribute)))
            .Select(field => new Access(field.GetCustomAttribute<ParameterAttribute>()!.Name, field)),
    ];
}

/// <summary>Not in use: only AEntityEventFactory asks for it, and only a test derives from that.</summary>
public interface IParameterReaderService
{
    List<ParameterAccess> GetParameterAccesses(Type type);
}

public sealed class ParameterReaderService(IEnumerable<IParameterReader> readers) : IParameterReaderService
{
    public List<ParameterAccess> GetParameterAccesses(Type type) => [.. readers.SelectMany(reader => reader.GetParametersAccess(type))];
}
