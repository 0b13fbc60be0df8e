namespace System.Runtime.CompilerServices;

// Records need this type, and the framework that generators are built for lacks it
internal static class IsExternalInit;
